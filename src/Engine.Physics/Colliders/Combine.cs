namespace Vostrane.Engine;

/// <summary>
/// How friction or bounciness of two touching materials is combined. If their rules differ, the one later in this list is
/// used.
/// </summary>
public enum Combine
{
    Average,
    Minimum,
    Multiply,
    Maximum,
}
