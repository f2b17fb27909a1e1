namespace Vostrane.Engine;

/// <summary>Checks for objects that may be null or destroyed.</summary>
public static class EngineObjectExtensions
{
    /// <summary>The object, or a true null once it is destroyed: for "?." and "??", which don't ask ==.</summary>
    public static T? Living<T>(this T? o)
        where T : EngineObject => o == null ? null : o;
}
