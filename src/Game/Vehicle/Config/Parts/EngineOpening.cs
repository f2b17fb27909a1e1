namespace Vostrane.Game;

/// <summary>Marks a bonnet that leaves the engine open to view.</summary>
public class EngineOpening : Component;
