namespace Vostrane.Game;

public partial class NativeManager
{
    /// <summary>The player's files are on their way to the backend; scenes wait for it.</summary>
    public static bool uploading;
}
