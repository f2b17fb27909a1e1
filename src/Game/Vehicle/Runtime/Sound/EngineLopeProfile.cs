namespace Vostrane.Game;

/// <summary>The cylinder layouts whose idle can lope.</summary>
public enum EngineLopeProfile
{
    Inline4 = 0,
    Inline6 = 1,
    V6_60 = 2,
    V6_90 = 3,
    Flat4 = 4,
    V8_CrossPlane = 5,
    V10 = 6,
}
