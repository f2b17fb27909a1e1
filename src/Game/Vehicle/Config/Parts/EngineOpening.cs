namespace Vostrane.Game;

/// <summary>Marks a bonnet with an opening through which the engine is visible.</summary>
public class EngineOpening : Component;
