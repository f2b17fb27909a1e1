namespace Vostrane.Game;

/// <summary>Second of the player's saved records: income multipliers, and old vehicle data that nothing reads any more.</summary>
[Serializable]
public class PlayerData2
{
    // OWN_CAR13 and the fields after it: whether the player owned each vehicle, and its upgrade levels, by the vehicle's
    // number. Nothing reads them any more; they only keep the file format unchanged.
    public int OWN_CAR13;
    public int OWN_CAR14;
    public int CAR14Eng_Lvl;
    public int CAR14Susp_Lvl;
    public int CAR14Whl_Lvl;
    public int CAR14Bed_Lvl;
    public int OWN_CAR15;
    public int CAR15Eng_Lvl;
    public int CAR15Susp_Lvl;
    public int CAR15Whl_Lvl;
    public int CAR15Bed_Lvl;
    public int OWN_CAR16;
    public int CAR16Eng_Lvl;
    public int CAR16Susp_Lvl;
    public int CAR16Whl_Lvl;
    public int CAR16Bed_Lvl;
    public int OWN_CAR17;
    public int CAR17Eng_Lvl;
    public int CAR17Susp_Lvl;
    public int CAR17Whl_Lvl;
    public int CAR17Bed_Lvl;
    public int OWN_CAR18;
    public int CAR18Eng_Lvl;
    public int CAR18Susp_Lvl;
    public int CAR18Whl_Lvl;
    public int CAR18Bed_Lvl;
    public int OWN_CAR19;
    public int CAR19Eng_Lvl;
    public int CAR19Susp_Lvl;
    public int CAR19Whl_Lvl;
    public int CAR19Bed_Lvl;

    // Parts that the player owns, by vehicle number and part number.
    public bool[,] ownedAttachments = new bool[30, 80];
    public bool[,] installedAttachments = new bool[30, 80];

    // Bonuses that the player has bought on all points that he earns: 25 % (has25x), 50 % (has50x) and 75 % (has75x).
    public bool has25x;
    public bool has50x;
    public bool has75x;

    /// <summary>Bonus on all earned points in hundredths: 100 doubles them.</summary>
    public int incomeMultilplierHundredths;

    /// <summary>The highest bonus on earned points, in hundredths.</summary>
    public const int MostHundredths = 350;

    /// <summary>Sets the bonus on all earned points, within its limits.</summary>
    internal void SetBonus(int hundredths) =>
        incomeMultilplierHundredths = Math.Clamp(hundredths, 0, MostHundredths);
}
