/*
 * Once per frame, swings a smoothed yaw towards the heading of mtarget, or the opposite one while
 * lookingBack is set, then places the camera preSetDistance behind and height above the vehicle.
 * ResetCamera skips the swing.
 */
namespace Vostrane.Game;

/// <summary>Places and aims the level's main camera around the player's vehicle.</summary>
public partial class CarCameras : Component
{
    /// <summary>The vehicle that is followed.</summary>
    public GameObject? mtarget;
    public float preSetDistance = 6;
    public float height = 2.2f;
    public bool lookingBack;
    public bool lowGearEngaged;
    float yaw;

    protected override void OnAfterFrame()
    {
        if (mtarget == null)
            return;
        Vector3 nose = mtarget!.Forward;
        float wanted = MathF.Atan2(nose.X, nose.Z) * Angles.ToDegrees + (lookingBack ? 180 : 0);
        // At 60 frames per second this closes about a twelfth of the remaining angle per frame (5
        // / 60), so the camera trails in turns.
        yaw = Angles.LerpAngle(yaw, wanted, 5 * Clock.Delta);
        Vector3 back = Vector3.Transform(
            new Vector3(0, 0, -preSetDistance),
            Angles.ToRotation(0, yaw, 0)
        );
        Position = mtarget.Position + back + new Vector3(0, height, 0);
        Object.LookAt(mtarget.Position + new Vector3(0, 0.9f, 0));
    }

    public void ResetCamera()
    {
        if (mtarget != null)
            yaw = mtarget!.EulerAngles.Y;
    }
}
