namespace Vostrane.Game;

/// <summary>A driver's result in a race: his truck, and the seconds that he needed; null if he hasn't finished.</summary>
public sealed record RaceTime(VehiclePreset Truck, float? Seconds, bool IsPlayer);
