namespace Vostrane.Game;

/// <summary>Switches the lamps of a drag lane's start lights, and the boards that show times and speeds.</summary>
public sealed partial class DragLaneManager
{
    static readonly Color amber = new(1, 235 / 255f, 4 / 255f);
    static readonly Color green = new(0, 1, 0);
    static readonly Color red = new(1, 0, 0);
    static readonly Color blue = new(0, 0, 1);

    // Lamps of the lane's start lights. PreStage lights up when the vehicle is just before the start line, Stage when it is
    // on the line. The others are the amber, green and red lights.
    public MeshRenderer[] PreStage = [];
    public MeshRenderer[] Stage = [];
    public MeshRenderer[][] Ambers = [];
    public MeshRenderer[] Green = [];
    public MeshRenderer[] Red = [];

    /// <summary>Lamps that show that the driver has used nitrous.</summary>
    public MeshRenderer[] Blue = [];

    /// <summary>Boards that show the run's time and speed.</summary>
    public DragDisplay[] Timers = [];

    static void Show(MeshRenderer[] lamps, bool on, Color colour)
    {
        foreach (MeshRenderer lamp in lamps)
            lamp.OwnMaterial(0).SetColor("_EmissionColor", on ? colour : Color.Black);
    }

    void ShowTimes(string time, string speed = "")
    {
        foreach (DragDisplay display in Timers)
            display.Show(time, speed);
    }

    /// <summary>Plays a sound of the start lights beside the lane.</summary>
    void Beep(string sound) =>
        AudioOneShotManager.PlayOneShot(SoundBank.Load("Interface/" + sound), Position, 0.5f, 1);
}
