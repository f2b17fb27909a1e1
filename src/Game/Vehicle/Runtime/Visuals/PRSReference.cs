namespace Vostrane.Game;

/// <summary>Marks the object in the workshop that holds the position, rotation and scale of the wrap being edited.</summary>
public class PRSReference : Component;
