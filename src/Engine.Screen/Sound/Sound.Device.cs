/*
 * Connects the mixer to an SDL audio stream, which asks for sound when it needs some. Open starts
 * the stream, falling back to SDL's dummy driver; from then on SDL calls Feed on its own thread,
 * and Feed passes on what Mix writes into the shared block. Close ends this, after which Open can
 * start again.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vostrane.Engine;

public static unsafe partial class Sound
{
    /// <summary>
    /// Samples per channel mixed at a time: 512 / 48,000 is about 10.7 ms.
    /// </summary>
    const int Block = 512;

    static readonly float[] block = new float[Block * 2];
    static SDL_AudioStream* stream;

    /// <summary>Whether a sound device is open. This may be a silent one that replaces a missing device.</summary>
    public static bool IsOpen => stream != null;

    /// <summary>Opens the sound device. Without one the game is silent, but playback positions still advance.</summary>
    public static void Open()
    {
        if (IsOpen)
            return;
        SDL_SetHint("SDL_AUDIO_DEVICE_SAMPLE_FRAMES", Block.ToString());
        if (TryOpen())
            return;
        string? reason = SDL_GetError();
        // SDL picks its driver when audio starts, so the subsystem is shut down before the hint
        // changes.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        if (TryOpen())
            Log.Info($"No sound device ({reason}): the game is silent");
        else
            Log.Warning($"No sound: {SDL_GetError()}");
    }

    static bool TryOpen()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return false;
        SDL_AudioSpec spec = new()
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = 2,
            freq = Rate,
        };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Feed, 0);
        // SDL opens the device paused, so it must be resumed.
        return stream != null && SDL_ResumeAudioStreamDevice(stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint user, SDL_AudioStream* to, int needed, int total)
    {
        // Sizes are in bytes: a block has 1024 * 4 = 4096, so a request for 5000 gets two blocks,
        // and the surplus stays queued.
        for (int left = needed; left > 0; left -= block.Length * sizeof(float))
        {
            Mix(block);
            fixed (float* data = block)
                SDL_PutAudioStreamData(to, (nint)data, block.Length * sizeof(float));
        }
    }

    public static void Close()
    {
        if (!IsOpen)
            return;
        // This also closes the device that was opened with the stream.
        SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
