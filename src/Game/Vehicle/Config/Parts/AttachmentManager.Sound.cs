/*
 * Passes the result of RefreshMuffler to the vehicle's sound.
 */
namespace Vostrane.Game;

public partial class AttachmentManager
{
    void RefreshExhaust(bool muffled)
    {
        // Does nothing on vehicles without a SoundController.
        if (vehicleInfo!.Get<SoundController>() is { } sound)
            sound.SetUnmuffled(!muffled);
    }
}
