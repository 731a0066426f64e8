function love.conf(t)
    t.window.width, t.window.height = 1080, 2400
    t.window.vsync = 0
    t.window.msaa = 0
    t.modules.audio, t.modules.sound, t.modules.physics, t.modules.joystick, t.modules.video = false, false, false, false, false
end
