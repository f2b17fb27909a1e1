namespace Vostrane.Game;

public partial class Drivetrain
{
    /// <summary>Which axles are driven; XWD drives all of more than two.</summary>
    public enum Transmissions
    {
        RWD = 0,
        FWD = 1,
        AWD = 2,
        XWD = 3,
    }
}
