namespace Vostrane.Game;

/// <summary>
/// Oldest of the player's saved records: his points, and old vehicle data that nothing reads any more. Its fields are stored
/// one by one, so all of them are public; only the methods here change them.
/// </summary>
[Serializable]
public class PlayerData
{
    /// <summary>Set to 1 if adverts are turned off for good.</summary>
    public int adsd;

    /// <summary>The player's points.</summary>
    public int score;

    // OWN_CAR0 and the fields after it: whether the player owned each vehicle, and its upgrade levels, by the vehicle's
    // number. Nothing reads them any more; they only keep the file format unchanged.
    public int OWN_CAR0;
    public int OWN_CAR1;
    public int OWN_CAR2;
    public int OWN_CAR3;
    public int OWN_CAR4;
    public int OWN_CAR5;
    public int OWN_CAR6;
    public int OWN_CAR7;
    public int OWN_CAR8;
    public int OWN_CAR9;
    public int OWN_CAR10;
    public int OWN_CAR11;
    public int OWN_CAR12;
    public int CAR0Eng_Lvl;
    public int CAR0Susp_Lvl;
    public int CAR0Whl_Lvl;
    public int CAR0Bed_Lvl;
    public int CAR1Eng_Lvl;
    public int CAR1Susp_Lvl;
    public int CAR1Whl_Lvl;
    public int CAR1Bed_Lvl;
    public int CAR2Eng_Lvl;
    public int CAR2Susp_Lvl;
    public int CAR2Whl_Lvl;
    public int CAR2Bed_Lvl;
    public int CAR3Eng_Lvl;
    public int CAR3Susp_Lvl;
    public int CAR3Whl_Lvl;
    public int CAR3Bed_Lvl;
    public int CAR4Eng_Lvl;
    public int CAR4Susp_Lvl;
    public int CAR4Whl_Lvl;
    public int CAR4Bed_Lvl;
    public int CAR5Eng_Lvl;
    public int CAR5Susp_Lvl;
    public int CAR5Whl_Lvl;
    public int CAR5Bed_Lvl;
    public int CAR6Eng_Lvl;
    public int CAR6Susp_Lvl;
    public int CAR6Whl_Lvl;
    public int CAR6Bed_Lvl;
    public int CAR7Eng_Lvl;
    public int CAR7Susp_Lvl;
    public int CAR7Whl_Lvl;
    public int CAR7Bed_Lvl;
    public int CAR8Eng_Lvl;
    public int CAR8Susp_Lvl;
    public int CAR8Whl_Lvl;
    public int CAR8Bed_Lvl;
    public int CAR9Eng_Lvl;
    public int CAR9Susp_Lvl;
    public int CAR9Whl_Lvl;
    public int CAR9Bed_Lvl;
    public int CAR10Eng_Lvl;
    public int CAR10Susp_Lvl;
    public int CAR10Whl_Lvl;
    public int CAR10Bed_Lvl;
    public int CAR11Eng_Lvl;
    public int CAR11Susp_Lvl;
    public int CAR11Whl_Lvl;
    public int CAR11Bed_Lvl;
    public int CAR12Eng_Lvl;
    public int CAR12Susp_Lvl;
    public int CAR12Whl_Lvl;
    public int CAR12Bed_Lvl;
    public int CAR13Eng_Lvl;
    public int CAR13Susp_Lvl;
    public int CAR13Whl_Lvl;
    public int CAR13Bed_Lvl;

    /// <summary>Time when the record was last saved (UTC).</summary>
    public DateTime utcTimestamp;

    /// <summary>Changes the player's points, which may become negative.</summary>
    public void AddPoints(long points) =>
        score = (int)Math.Clamp(score + points, int.MinValue, int.MaxValue);

    /// <summary>Turns adverts off for good.</summary>
    public void TurnOffAdverts() => adsd = 1;
}
