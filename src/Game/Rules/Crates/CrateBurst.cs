/*
 * Shows a crate breaking apart on an object of its own, so the debris stays when the crate is
 * destroyed. Play creates that object, has Throw fill the array of boards and start two particle
 * bursts, and schedules the removal of it all. OnFrame then moves the boards with simple
 * arithmetic instead of rigid bodies. Throw must run before the first OnFrame, which expects a
 * piece in every entry.
 */
namespace Vostrane.Game;

/// <summary>Debris of a bursting crate: boards that fly and fall, dust, and glitter in the colour of its rarity.</summary>
sealed class CrateBurst : Component
{
    const int Boards = 16;

    /// <summary>
    /// Seconds until the whole effect is over. During the last <see cref="Vanishing"/> seconds the boards disappear.
    /// </summary>
    const float Length = 5;
    const float Vanishing = 0.7f;

    readonly Board[] boards = new Board[Boards];
    float age;

    struct Board
    {
        public GameObject Piece;
        public Vector3 Speed;
        /// <summary>
        /// Degrees a second around each axis, as OnFrame adds it to the Euler angles.
        /// </summary>
        public Vector3 Spin;
        /// <summary>
        /// Height at which the board stops falling. It is measured once, below the board's starting
        /// point, and doesn't follow the terrain as the board flies on.
        /// </summary>
        public float Ground;
    }

    public static void Play(Crate crate)
    {
        GameObject made = new("CrateBurst") { Position = crate.Position + new Vector3(0, 0.5f, 0) };
        made.Add<CrateBurst>().Throw(crate);
        // The upper bound is exclusive, so this picks one of the sounds crate0 to crate2.
        AudioOneShotManager.PlayOneShot(
            SoundBank.Load($"Impacts/crate{Chance.Effects.Range(0, 3)}"),
            made.Position,
            1,
            1
        );
        GameObject.Destroy(made, Length);
    }

    /// <summary>Throws the crate's walls and lid as pieces, made of the crate's own materials.</summary>
    void Throw(Crate crate)
    {
        Chance luck = Chance.Effects;
        Material[] looks = [new Material("Board")];
        if (crate.GetInChildren<MeshRenderer>(true) is { } shown)
            looks = [.. shown.Materials.OfType<Material>().Where(static look => !Glows(look))];
        LevelFile? level = LevelInfo.Current.Living()?.File;
        // The boards inherit part of the crate's motion: at 10 metres a second they get 4. A crate
        // without a body adds nothing.
        Vector3 push = crate.Get<RigidBody>() is { } body ? 0.4f * body.Velocity : Vector3.Zero;
        for (int i = 0; i < Boards; i++)
        {
            Vector3 way = luck.InSphere();
            // Folds the lower half of the sphere upwards, so no board starts below the middle or
            // is thrown down. The same vector sets place and speed, so boards fly apart.
            way.Y = MathF.Abs(way.Y);
            GameObject piece = new("Board", Object)
            {
                Position = Position + 0.4f * way,
                Rotation = Angles.ToRotation(luck.Range(0f, 360), luck.Range(0f, 360), 0),
            };
            MeshRenderer board = piece.Add<MeshRenderer>();
            // Of the 16 boards, six (0, 3, 6, 9, 12 and 15) are wide panels and ten are narrow
            // planks.
            board.Mesh = Shapes.Box(
                i % 3 == 0 ? new Vector3(0.5f, 0.03f, 0.4f) : new Vector3(0.8f, 0.03f, 0.16f)
            );
            board.Materials = [looks[i % looks.Length]];
            Vector3 place = piece.Position;
            boards[i] = new Board
            {
                Piece = piece,
                Speed = push + 4.5f * way + new Vector3(0, luck.Range(2.5f, 6f), 0),
                Spin = 500 * luck.InSphere(),
                Ground = 0.03f + (level?.HeightAt(place.X, place.Z) ?? crate.Position.Y),
            };
        }
        Color glow = Color.Lerp(Crate.ColourOf(crate.myRarity), Color.White, 0.2f);
        ParticleSystem glitter = Burst("spark", 70);
        (glitter.Size, glitter.Lifetime) = (new Vector2(0.05f, 0.14f), new Vector2(0.7f, 1.9f));
        (glitter.Speed, glitter.Gravity, glitter.Drag) = (new Vector2(3, 11), 0.55f, 1.2f);
        // Brightens the colour beyond 1: yellow (1, 1, 0) is first mixed to (1, 1, 0.2), then
        // becomes (4, 4, 0.8).
        glitter.Colour = new Color(4 * glow.R, 4 * glow.G, 4 * glow.B);
        ParticleSystem dust = Burst("dust", 22);
        (dust.Size, dust.Lifetime) = (new Vector2(0.8f, 1.6f), new Vector2(0.6f, 1.6f));
        (dust.Speed, dust.Drag, dust.SizeOverLife) = (
            new Vector2(1, 4.5f),
            2.2f,
            Curve.Linear(0, 0.7f, 1, 2)
        );
        dust.Colour = new Color(0.62f, 0.55f, 0.45f, 0.5f);
    }

    /// <summary>Whether a material glows. That is the crate's lamp, whose material isn't used for boards.</summary>
    static bool Glows(Material look) => look.GetColor("_EmissionColor", Color.Black).R > 0.01f;

    /// <summary>
    /// With a rate of 0 and no looping, the single burst at time 0 emits all count particles. The
    /// caller sets size, speed and colour afterwards.
    /// </summary>
    ParticleSystem Burst(string sprite, int count)
    {
        ParticleSystem made = new GameObject(sprite, Object)
        {
            LocalRotation = Angles.ToRotation(-90, 0, 0),
        }.Add<ParticleSystem>();
        made.Material = GroundEffects.Look(sprite);
        (made.Looping, made.Rate, made.ConeAngle) = (false, 0, 80);
        (made.Bursts, made.ShapeRadius) = ([new(0, count, count)], 0.4f);
        return made;
    }

    protected override void OnFrame()
    {
        float dt = Clock.Delta;
        age += dt;
        // Stays 1 until age 4.2, is 0.5 at 4.55 and reaches 0 at 4.9, just before the object is
        // destroyed at 5.
        float size = Maths.Clamp01((Length - 0.1f - age) / Vanishing);
        for (int i = 0; i < Boards; i++)
        {
            // Board is a struct, so without ref the new speed and spin would be lost in a copy.
            ref Board board = ref boards[i];
            board.Speed.Y -= 9.81f * dt;
            Vector3 place = board.Piece.Position + board.Speed * dt;
            // Landing at 8 metres a second sends a board up again at 2. Each further touch halves
            // the sideways speed again, so sliding soon dies out.
            if (place.Y < board.Ground)
            {
                place.Y = board.Ground;
                // A board that hits the ground bounces a little, slides on at half its speed, and from then on lies flat.
                board.Speed = new Vector3(
                    0.5f * board.Speed.X,
                    -0.25f * board.Speed.Y,
                    0.5f * board.Speed.Z
                );
                board.Spin *= 0.4f;
                // Keeps only the heading; dropping the other two angles lays the board flat.
                Vector3 turn = board.Piece.EulerAngles;
                board.Piece.EulerAngles = new Vector3(0, turn.Y, 0);
            }
            else
                board.Piece.EulerAngles += board.Spin * dt;
            board.Piece.Position = place;
            board.Piece.LocalScale = new Vector3(size);
        }
    }
}
