namespace Vostrane.Game;

/// <summary>Cylinder layouts for which an uneven idle can be simulated.</summary>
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
