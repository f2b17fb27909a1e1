namespace Vostrane.Game;

/// <summary>Lies above its neighbours.</summary>
public class SetAsLastSibling : BaseComponent
{
    protected override void OnFirstFrame() => Object.SiblingIndex = int.MaxValue;
}
