/*
 * Covers three kinds of sound: short shots from a shared pool, music that takes turns, and the
 * sounds of a place. The tests run real frames, 60 to the second, and read the audio sources
 * themselves. Music managers sit on an inactive object until their tracks are set, since they
 * choose what to play when it becomes active. Clips are told apart by reference, not by content.
 */
namespace Vostrane.Tests;

public sealed class SharedSoundTests : EngineTest
{
    /// <summary>
    /// Each call makes a new, silent clip, so two of the same length still count as different
    /// sounds.
    /// </summary>
    static AudioClip Clip(float seconds = 1) => new(new float[(int)(seconds * Sound.Rate)]);

    [Fact]
    public void ShortSoundsShareAPoolAndRepeatsAreDropped()
    {
        AudioOneShotManager shots = new GameObject("Shots").Add<AudioOneShotManager>();
        GameObject car = new("Car") { Position = new Vector3(5, 0, 0) };
        AudioClip first = Clip();
        AudioOneShotManager.PlayOneShot(first, car, 1, 1);
        AudioOneShotManager.PlayOneShot(first, car, 1, 1);
        Assert.Equal(1, shots.nextIndex);
        Frames(5);
        car.Position = new Vector3(9, 0, 0);
        Frames(1);
        // The pooled source follows the car, which has moved on since the sound began.
        Assert.Equal(9, shots.pool[0].source.Position.X, 0.01f);

        // At places of their own the same sound may come twice.
        AudioClip other = Clip();
        AudioOneShotManager.PlayOneShot(other, Vector3.Zero, 1, 1);
        AudioOneShotManager.PlayOneShot(other, new Vector3(0.3f, 0, 0), 1, 1);
        AudioOneShotManager.PlayOneShot(other, new Vector3(3, 0, 0), 1, 1);
        // Two of the three took a slot: 0.3 from the first is too near to count as another place.
        Assert.Equal(3, shots.nextIndex);

        for (int i = 0; i < 6; i++)
            AudioOneShotManager.PlayOneShot(Clip(), car, 1, 1);
        // Three slots and six more make nine, so the index has wrapped and the oldest slot is used
        // again.
        Assert.NotSame(first, shots.pool[0].source.Clip);
        Frames(12);
        AudioOneShotManager.PlayOneShot(first, car, 1, 1);
        // This is the tenth sound accepted, and an index of 2 fits a pool of eight. The first clip
        // may play again since enough frames have passed.
        Assert.Equal(2, shots.nextIndex);
    }

    [Fact]
    public void TracksTakeTurnsAndARaceBringsItsOwn()
    {
        GameObject holder = new("Music", null, false);
        MusicManager music = holder.Add<MusicManager>();
        AudioSource source = music.ThisLevelMusicSource = holder.Add<AudioSource>();
        // What nobody hears keeps time by itself.
        source.Mute = true;
        AudioClip[] level = [Clip(2), Clip(2)];
        AudioClip race = Clip(2);
        (music.ThisLevelMusicTracks, music.RaceMusicTracks) = (level, [race]);
        holder.Active = true;
        Frames(5);
        Assert.False(source.IsPlaying);

        music.ToggleMusic(true);
        List<AudioClip?> heard = [];
        // Counts the silent frames since the last new piece. A pause must last more than 29
        // seconds and less than 91; before the first piece only the upper limit holds.
        int quiet = 0;
        while (heard.Count < 3)
        {
            Frames(1);
            if (!source.IsPlaying)
                Assert.True(++quiet < 91 * 60);
            else if (heard.Count == 0 || !ReferenceEquals(heard[^1], source.Clip))
            {
                // Between two pieces only the land is heard.
                Assert.True(heard.Count == 0 || quiet > 29 * 60, $"{quiet} frames");
                heard.Add(source.Clip);
                quiet = 0;
            }
        }
        Assert.Equal([level[0], level[1], level[0]], heard);

        music.StartRaceMusic();
        Frames(90);
        Assert.Same(race, source.Clip);
        Frames(200);
        // The clip lasts 120 frames, so it can still be playing only because it loops.
        Assert.True(source is { IsPlaying: true, Loop: true });

        music.ToggleMusic(false);
        Frames(90);
        Assert.False(source.IsPlaying);
        // Music switched off is stored as 1, not 0.
        Assert.Equal(1, Preferences.GetInt("MUS"));
    }

    [Theory]
    [InlineData(false, 1, 0)]
    [InlineData(true, 0, 1)]
    [InlineData(true, 1, 2)]
    public void AMissionChosenInTheMenuBeginsWithItsMusic(bool chosen, int kind, int expected)
    {
        // The session is filled in before the holder becomes active. Expected is an index into the
        // tracks: level, mission, race. Without a chosen mission its type is ignored, as the first
        // row shows.
        GameStateManager state = new GameObject("State").Add<GameStateManager>();
        (Session.Current.preselectedMission, Session.Current.selectedMissionType) = (chosen, kind);
        GameObject holder = new("Music", null, false);
        MusicManager music = holder.Add<MusicManager>();
        music.ThisLevelMusicSource = holder.Add<AudioSource>();
        AudioClip[][] tracks =
        [
            [Clip()],
            [Clip()],
            [Clip()],
        ];
        music.ThisLevelMusicTracks = tracks[0];
        (music.MissionMusicTracks, music.RaceMusicTracks) = (tracks[1], tracks[2]);
        holder.Active = true;
        // The queue must be the very array that was handed over.
        Assert.Same(tracks[expected], music.Queue);
    }

    [Fact]
    public void ARiverIsHeardFromItsNearestBankAndWindFromTheTreesAround()
    {
        LevelFile level = new("Valley");
        level.Rivers.Add(
            new LevelRiver(
                [
                    .. Enumerable
                        .Range(0, 20)
                        .Select(i => new RiverPoint(new Vector3(300, 20 - i, 10 * i), 8)),
                ],
                []
            )
        );
        ScatterPiece tree = new(new Vector3(600, 0, 600), 0, 1);
        level.Scatter.Add(new ScatterKind("Nature/Pine1", [.. Enumerable.Repeat(tree, 40)]));
        PlaceSounds.Add(level);
        // The ears are at z 82, so the nearest river point is the one with i = 8, at (300, 12,
        // 80). The trees are hundreds of metres away.
        GameObject ears = new("Ears") { Position = new Vector3(320, 15, 82) };
        ears.Add<AudioListener>();
        AudioSource brook = GameObject.FindAll<AudioSource>().Single(s => s.Object.Name == "brook");
        AudioSource leaves = GameObject
            .FindAll<AudioSource>()
            .Single(s => s.Object.Name == "leaves");

        // The sources get time to move and fade before they are read.
        Frames(200);
        Assert.True(Vector3.Distance(brook.Position, new Vector3(300, 12, 80)) < 3);
        Assert.True(brook.Volume > 0.3f && leaves.Volume < 0.01f);

        ears.Position = new Vector3(605, 0, 605);
        Frames(200);
        Assert.True(leaves.Volume > 0.3f);
    }
}
