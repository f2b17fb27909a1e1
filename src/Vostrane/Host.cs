using System.Diagnostics;
using System.Runtime.InteropServices;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane;

/// <summary>Runs the program: opens the window, loads the first scene and draws frames until the game ends.</summary>
public sealed class Host(Options options)
{
    const float SteppedFrame = 1 / 60f;

    readonly Errand errand = new(options);

    public int Run()
    {
        if (options.Data is { } data)
            DataFolder.Path = Path.GetFullPath(data);
        using FolderLock? hold = options.IsUnsaved ? null : FolderLock.Take(DataFolder.Path);
        if (!options.IsUnsaved && hold == null)
        {
            Console.Error.WriteLine(
                $"Vostrane already runs with the data in {DataFolder.Path}. End it first, or choose another folder with --data."
            );
            return 1;
        }
        Chance.Game.Restart(options.Seed);
        Chance.Effects.Restart(options.Seed);
        errand.ReadAhead();
        try
        {
            OpenWindow();
        }
        catch (WindowException e)
        {
            Console.Error.WriteLine(e.Message);
            Window.ShowProblem("Vostrane", e.Message);
            return 1;
        }
        using PosixSignalRegistration end = PosixSignalRegistration.Create(
            PosixSignal.SIGTERM,
            Stop
        );
        using PosixSignalRegistration interrupt = PosixSignalRegistration.Create(
            PosixSignal.SIGINT,
            Stop
        );
        int result = 1;
        try
        {
            // No sound device is opened while sound is recorded to a file: the device would consume part of the sound, which
            // would be missing in the file.
            if (options.SoundFile is null)
                Sound.Open();
            ImageTexture.Install();
            ModelTemplates.Install();
            if (!options.IsUnseen)
                Loop.Draw += Draw;
            Clock.IsStepped = options.IsStepped;
            errand.Begin();
            RunFrames();
            result = Window.Faults > 0 ? 1 : errand.Result;
        }
        catch (OptionException e)
        {
            Console.Error.WriteLine(e.Message);
        }
        finally
        {
            // Closes the sound device on a thread of its own while the player's progress is being saved, because both take a
            // while.
            Thread silence = new(Sound.Close);
            silence.Start();
            Loop.End();
            if (KeepsWindow)
                (windowWidth.Value, windowHeight.Value) = Window.Frame;
            ShaderWarmUp.End();
            Preferences.Save();
            silence.Join();
            Window.Close();
        }
        return result;
    }

    /// <summary>
    /// Whether the window's size is saved and restored: not if the command line sets it, or if the game runs without a
    /// visible window.
    /// </summary>
    bool KeepsWindow => !options.Offscreen && options.Size is null;

    void OpenWindow()
    {
        (int width, int height) =
            options.Size ?? (KeepsWindow ? (windowWidth.Value, windowHeight.Value) : (1280, 720));
        Window.Open(
            width,
            height,
            "Vostrane",
            options.Offscreen,
            options.AsCard,
            options.DriverFaults
        );
        if (KeepsWindow)
            Window.IsFullScreen = fullScreen.Value;
        Window.FullScreenAsked += static () => fullScreen.Value = !fullScreen.Value;
        fullScreen.Changed += static () => Window.IsFullScreen = fullScreen.Value;
    }

    /// <summary>
    /// Shortest time in seconds between two frames of the loading screen: drawing more would slow the loading down.
    /// </summary>
    const double LoadingPicture = 0.1;

    long drawnAt;
    bool wasCovered;

    /// <summary>Whether a new frame was drawn that must be shown in the window.</summary>
    bool hasDrawn;

    void Draw()
    {
        if (!errand.IsLookedAt)
            return;
        bool shows = wasCovered && Renderer.SceneIsCovered && !options.IsStepped;
        if (shows && Stopwatch.GetElapsedTime(drawnAt).TotalSeconds < LoadingPicture)
            return;
        wasCovered = Renderer.SceneIsCovered;
        drawnAt = Stopwatch.GetTimestamp();
        hasDrawn = true;
        Renderer.Draw();
    }

    static void Stop(PosixSignalContext context)
    {
        // Keeps the operating system's signal from ending the process at once. The game ends after this frame instead, so
        // that everything is saved.
        context.Cancel = true;
        Loop.Quit();
    }

    void RunFrames()
    {
        Stopwatch clock = Stopwatch.StartNew();
        double last = 0;
        PicturePace pace = new();
        while (!Loop.Quitting && !Window.CloseRequested && !errand.IsOver)
        {
            double now = clock.Elapsed.TotalSeconds;
            float frame = options.IsStepped ? SteppedFrame : (float)(now - last);
            if (ShowsMorePictures)
            {
                if (Loop.PicturePart is null)
                    pace.Begin(last);
                frame = pace.FrameDue(now);
                Loop.PicturePart = pace.Part(now);
                if (frame == 0)
                {
                    Loop.DrawPicture();
                    Window.Present();
                    hasDrawn = false;
                    Rest(clock, now + ShortestPicture);
                    continue;
                }
            }
            else
                Loop.PicturePart = null;
            Window.Poll();
            // Behind the loading screen, frames run without pauses, and each counts as 1/60 s of game time.
            bool isLoading = Renderer.SceneIsCovered;
            last = now;
            errand.BeforeFrame(frame);
            Loop.RunFrame(frame, isLoading ? SteppedFrame : 0);
            errand.AfterFrame(frame);
            if (hasDrawn || options.IsStepped || Window.IsLate)
                Window.Present();
            if (hasDrawn)
                errand.AfterPicture();
            hasDrawn = false;
            if (!options.Fast && !isLoading)
                Rest(clock, now + ShortestPicture);
        }
    }

    /// <summary>
    /// Whether extra frames are drawn between the game's 60 a second: the screen must be faster, and a graphics card must be
    /// in use.
    /// </summary>
    bool ShowsMorePictures =>
        Window.ScreenPeriod is > 0 and < 1 / 62.0
        && Clock.TargetFrameRate >= 60
        && !Renderer.DrawsByProcessor
        && !Renderer.SceneIsCovered
        && !options.IsStepped;

    /// <summary>
    /// Shortest time in seconds between two frames. On fast screens the graphics driver usually sets the pace; this limit is
    /// for drivers that don't.
    /// </summary>
    static double ShortestPicture =>
        Loop.PicturePart is null
            ? 1.0 / Math.Clamp(Clock.TargetFrameRate, 10, 60)
            : Window.ScreenPeriod * 0.9;

    static void Rest(Stopwatch clock, double until)
    {
        double left = until - clock.Elapsed.TotalSeconds;
        if (left > 0.002)
            Thread.Sleep((int)((left - 0.001) * 1000));
        while (clock.Elapsed.TotalSeconds < until)
            Thread.SpinWait(50);
    }
}
