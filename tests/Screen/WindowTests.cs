using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Vostrane.Tests;

public sealed unsafe class WindowTests : EngineTest
{
    [Fact]
    public void AltAndEnterAskForTheWholeScreenAndNothingElse()
    {
        Window.Open(64, 64, "test", offscreen: true);
        int asked = 0;
        void Count() => asked++;
        Window.FullScreenAsked += Count;
        try
        {
            Window.Poll();
            Press(SDL_Keymod.SDL_KMOD_LALT);
            Window.Poll();
            Assert.Equal((1, false), (asked, Input.Pressed(Key.Enter)));
            Press(SDL_Keymod.SDL_KMOD_NONE);
            Window.Poll();
            Assert.Equal((1, true), (asked, Input.Pressed(Key.Enter)));
        }
        finally
        {
            Window.FullScreenAsked -= Count;
            Input.ReleaseAll();
            Window.Close();
        }
    }

    /// <summary>The driver draws on a thread of its own, and would crash if it were disturbed.</summary>
    [Fact]
    public void AHelpersWayToTheDriverClosesWhileMuchIsBeingDrawn()
    {
        Window.Open(512, 512, "test", offscreen: true);
        try
        {
            Assert.True(ShaderProgram.Get("cover", "copy").Use());
            for (int round = 0; round < 30; round++)
            {
                Window.Helper way = new();
                for (int i = 0; i < 3000; i++)
                    Gpu.Cover();
                way.Close();
            }
            Assert.Equal(GLEnum.NoError, Gpu.Gl.GetError());
        }
        finally
        {
            Window.Close();
        }
    }

    static void Press(SDL_Keymod with)
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_KEY_DOWN;
        (e.key.scancode, e.key.mod) = (SDL_Scancode.SDL_SCANCODE_RETURN, with);
        SDL_PushEvent(&e);
    }
}
