namespace Vostrane.Game;

/// <summary>Calls listeners when its object is shown and hidden.</summary>
public class OnEnableCaller : BaseComponent
{
    public Action? onEnableEvent { get; private set; }
    public Action? onDisableEvent { get; private set; }

    protected override void OnEnabled() => onEnableEvent?.Invoke();

    protected override void OnDisabled() => onDisableEvent?.Invoke();
}
