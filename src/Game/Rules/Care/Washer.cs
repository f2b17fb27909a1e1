/*
 * Builds a ready-made object that carries both the spray's particles and its looping sound, so
 * whoever calls Make handles the two as one.
 */
namespace Vostrane.Game;

/// <summary>Creates the water spray that washes a vehicle, with its sound.</summary>
static class Washer
{
    /// <summary>Number of water drops a second.</summary>
    public const float Rate = 800;

    public static GameObject Make()
    {
        GameObject made = new("Washer", null, false) { EulerAngles = new Vector3(90, 0, 0) };
        // At most 800 drops a second times 0.6 seconds, or 480, are alive at once, which stays
        // below the 700 allowed; a Rate above about 1,166 could reach that limit.
        ParticleSystem spray = made.Add<ParticleSystem>();
        (spray.MaxParticles, spray.Rate, spray.ConeAngle) = (700, Rate, 35);
        (spray.ShapeRadius, spray.Gravity) = (1.6f, 1);
        (spray.Speed, spray.Lifetime) = (new Vector2(3, 6), new Vector2(0.35f, 0.6f));
        spray.Size = new Vector2(0.15f, 0.5f);
        spray.Colour = new Color(0.82f, 0.9f, 0.95f, 0.35f);
        spray.Material = GroundEffects.Look("spray");
        AudioSource sound = made.Add<AudioSource>();
        (sound.Clip, sound.Group, sound.Loop) = (SoundBank.Load("Tyres/water"), "Interface", true);
        sound.PlayAtStart = true;
        return made;
    }
}
