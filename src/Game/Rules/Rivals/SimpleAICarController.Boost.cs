using System.Collections;

namespace Vostrane.Game;

/// <summary>Helps that a course or a rule can ask for.</summary>
public partial class SimpleAICarController
{
    /// <summary>The catch-up factor, set by the race's standings.</summary>
    public float catchUpAmount = 1;
}
