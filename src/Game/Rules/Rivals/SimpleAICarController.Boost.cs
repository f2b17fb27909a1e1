using System.Collections;

namespace Vostrane.Game;

/// <summary>Reserved for driving aids that a course or rule could give to rivals; empty so far.</summary>
public partial class SimpleAICarController { }
