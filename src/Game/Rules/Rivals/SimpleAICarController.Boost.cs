using System.Collections;

namespace Vostrane.Game;

/// <summary>Helps that a course or a rule can ask for.</summary>
public partial class SimpleAICarController { }
