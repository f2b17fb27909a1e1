namespace Vostrane.Game;

/// <summary>
/// Keeps a card at that side of the screen where it doesn't cover the character who speaks to the player in the level.
/// </summary>
sealed class ClearOfPerson : Component
{
    /// <summary>Distance in canvas units from the card to the screen's edge, and what must be free beside the character.</summary>
    const float Gap = 24;
    const float Room = 70;

    /// <summary>Height in metres of a person's middle.</summary>
    const float Middle = 1.1f;

    /// <summary>Whether the card has found its side since it opened. With the mouse it stays there, or a click would miss it.</summary>
    bool isPlaced;
    RectArea card = null!;
    bool isRight;

    protected override void OnCreated() => card = Get<RectArea>()!;

    protected override void OnEnabled()
    {
        isPlaced = false;
        Put(false);
    }

    void Put(bool right)
    {
        isRight = right;
        card.Pin(right ? 1 : 0, 0.5f, card.Size.X, card.Size.Y, right: right ? -Gap : Gap);
    }

    protected override void OnFrame()
    {
        if (
            isPlaced && !Input.KeysWereLast
            || SpecialMissionManager.Offered is not { Speaker: { } speaker }
            || Camera.Main is not { } camera
            || camera.WorldToScreen(speaker + Middle * Vector3.UnitY) is not { Z: > 0 } at
        )
            return;
        isPlaced = true;
        float x = at.X / (card.Canvas.Living()?.UnitPixels ?? 1);
        if (x > card.Rect.X - Room && x < card.Rect.Right + Room)
            Put(!isRight);
    }
}
