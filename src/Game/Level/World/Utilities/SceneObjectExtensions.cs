namespace Vostrane.Game;

public static class SceneObjectExtensions
{
    /// <summary>
    /// Finds the first component among an object's own children; neither the object nor deeper ones count.
    /// </summary>
    public static T? GetComponentInDirectChildren<T>(this GameObject parent)
        where T : class =>
        parent.Children.Select(child => child.Get<T>()).FirstOrDefault(c => c is not null);
}
