namespace Vostrane.Game;

/// <summary>Marks the object in the yard whose position, rotation and scale are those of the wrap in hand.</summary>
public class PRSReference : Component;
