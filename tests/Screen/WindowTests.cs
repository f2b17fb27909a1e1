/*
 * Checks how the window treats Alt and Enter, how a helper is closed behind a mass of draw calls,
 * and which of two graphics cards is picked. The first two open an offscreen window and close it
 * in a finally block; the third needs no window, as it reads device files that it has written
 * itself. Press puts a key into SDL's queue, where it has no effect before Window.Poll.
 */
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
            // With Alt held the event is raised once, and the game doesn't see Enter as pressed.
            Assert.Equal((1, false), (asked, Input.Pressed(Key.Enter)));
            Press(SDL_Keymod.SDL_KMOD_NONE);
            Window.Poll();
            Assert.Equal((1, true), (asked, Input.Pressed(Key.Enter)));
        }
        finally
        {
            // The event belongs to the type and outlives this test, and no key-up was ever sent,
            // so both the handler and the held Enter have to be cleared away.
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
                // Closed directly behind 3000 draw calls, while the driver may still be at work on
                // them.
                way.Close();
            }
            Assert.Equal(GLEnum.NoError, Gpu.Gl.GetError());
        }
        finally
        {
            Window.Close();
        }
    }

    /// <summary>
    /// Each card is its maker, whether it shows the desktop, and its memory. The last column is the
    /// expected name, made from the slot: 0000:01:00.0 becomes pci-0000_01_00_0. Null there means
    /// that no card is asked for.
    /// </summary>
    [Theory]
    // An Intel chip beside a card of its own; the desktop's card is the strong one; two by one maker; a single one.
    [InlineData("0x8086 1 0", "0x1002 0 8", "pci-0000_01_00_0")]
    [InlineData("0x8086 1 0", "0x10de 0 0", "pci-0000_01_00_0")]
    [InlineData("0x8086 0 0", "0x1002 1 8", null)]
    [InlineData("0x10de 1 0", "0x1002 0 1", null)]
    [InlineData("0x1002 1 1", "0x1002 0 8", "pci-0000_01_00_0")]
    [InlineData("0x1002 1 8", "0x1002 0 1", null)]
    [InlineData("0x8086 1 0", null, null)]
    public void OfTwoCardsTheStrongOneIsAskedFor(string first, string? second, string? wanted)
    {
        string folder = Path.Combine(DataFolder.Path, "cards");
        string?[] cards = [first, second];
        for (int i = 0; i < cards.Length; i++)
        {
            // A card that is null doesn't match the pattern, so no folder is made for it.
            if (cards[i]?.Split(' ') is not [var maker, var shows, var memory])
                continue;
            string device = Path.Combine(folder, $"card{i}", "device");
            Directory.CreateDirectory(device);
            File.WriteAllText(
                Path.Combine(device, "uevent"),
                $"DRIVER=x\nPCI_SLOT_NAME=0000:0{i}:00.0\n"
            );
            File.WriteAllText(Path.Combine(device, "vendor"), maker + "\n");
            File.WriteAllText(Path.Combine(device, "boot_vga"), shows + "\n");
            File.WriteAllText(Path.Combine(device, "mem_info_vram_total"), memory + "\n");
        }
        Assert.Equal(wanted, StrongCard.Find(folder)?.Name);
    }

    static void Press(SDL_Keymod with)
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_KEY_DOWN;
        (e.key.scancode, e.key.mod) = (SDL_Scancode.SDL_SCANCODE_RETURN, with);
        // SDL copies the event into its queue, so a pointer to the stack is enough.
        SDL_PushEvent(&e);
    }
}
