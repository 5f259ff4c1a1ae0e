# `cmake --install build --prefix ~/.local` gives a game that needs neither this folder nor a
# compiler. The targets `pomki` and `art` must be built.
install(CODE "get_filename_component(CMAKE_INSTALL_PREFIX \"\${CMAKE_INSTALL_PREFIX}\" ABSOLUTE)")
install(PROGRAMS $<TARGET_FILE:pomki> DESTINATION lib/pomki)
# Most of the program is there for debuggers.
install(CODE "execute_process(COMMAND \"${CMAKE_STRIP}\" -g
    \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/lib/pomki/pomki\" COMMAND_ERROR_IS_FATAL ANY)")
install(FILES ${CMAKE_BINARY_DIR}/bin/asseets/images/1x/window_icon.png
    DESTINATION share/icons/hicolor/256x256/apps RENAME pomki.png)
foreach(font comfortaa motoya-l-maruberi nanum-extra)
    install(FILES /usr/share/doc/fonts-${font}/copyright DESTINATION share/doc/pomki
        RENAME fonts-${font}.txt)
endforeach()

install(CODE [[
    set(prefix "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}")
    file(MAKE_DIRECTORY "${prefix}/bin" "${prefix}/share/applications")
    file(CREATE_LINK ../lib/pomki/pomki "${prefix}/bin/pomki" SYMBOLIC)
    file(WRITE "${prefix}/share/applications/pomki.desktop" "[Desktop Entry]
Type=Application
Name=Pomki
Comment=Wake a little planet, level by level
Comment[de]=Wecke einen kleinen Planeten, Level für Level
Comment[fr]=Réveille une petite planète, niveau après niveau
Comment[es]=Despierta un pequeño planeta, nivel a nivel
Comment[it]=Risveglia un piccolo pianeta, livello dopo livello
Comment[pt]=Acorde um planetinha, nível por nível
Comment[ru]=Разбуди маленькую планету, уровень за уровнем
Comment[ja]=小さな星を、レベルごとに目ざめさせよう
Comment[ko]=작은 별을 한 레벨씩 깨워 보세요
Exec=\"${CMAKE_INSTALL_PREFIX}/bin/pomki\"
Icon=pomki
Categories=Game;LogicGame;
StartupWMClass=pomki
")
]])
# What is written by hand is only linked in the build folder.
install(CODE "execute_process(COMMAND cp -rL \"${CMAKE_BINARY_DIR}/bin/asseets\"
    \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/lib/pomki/\" COMMAND_ERROR_IS_FATAL ANY)")
