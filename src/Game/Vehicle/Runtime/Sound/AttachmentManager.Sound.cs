/*
 * Passes a change of the exhaust to the vehicle's SoundController, if there is one.
 */
namespace Vostrane.Game;

public partial class AttachmentManager
{
    partial void RefreshExhaust(bool muffled)
    {
        if (vehicleInfo!.Get<SoundController>() is { } sound)
            sound.SetUnmuffled(!muffled);
    }
}
