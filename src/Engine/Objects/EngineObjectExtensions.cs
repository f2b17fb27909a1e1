namespace Vostrane.Engine;

/// <summary>Extension methods for objects that may be null or destroyed.</summary>
public static class EngineObjectExtensions
{
    /// <summary>
    /// Returns the object, or a real null if it was destroyed. Needed before "?." and "??", which don't use the overloaded
    /// ==.
    /// </summary>
    public static T? Living<T>(this T? o)
        where T : EngineObject => o == null ? null : o;
}
