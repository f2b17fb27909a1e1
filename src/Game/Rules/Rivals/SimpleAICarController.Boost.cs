using System.Collections;

namespace Vostrane.Game;

/// <summary>Empty part of the class, reserved for driving aids that a course or rule could give to rivals.</summary>
public partial class SimpleAICarController { }
