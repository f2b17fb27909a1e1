/*
 * Drives History over a small level that is built anew for each test. A step is whatever changes
 * between Begin and End; lists and settings are simply changed, while Raise and Paint first tell
 * the history which cells they are about to overwrite. The tests compare the level before and
 * after Undo and Redo, and also check the saved mark, the merging of steps and the lifting of
 * things when the ground under them rises.
 */
namespace Vostrane.Tests;

/// <summary>Steps of work on a level: each can be taken back and done again, whatever it changed.</summary>
public sealed class HistoryTests : EngineTest
{
    readonly LevelFile level = Plain();
    readonly History history;

    public HistoryTests() => history = new History(level);

    static LevelFile Plain()
    {
        LevelFile made = new("Mine") { Heights = new GroundHeights(65) };
        made.Layers.Add(
            new GroundLayer
            {
                Name = "grass",
                Texture = "Ground/grass",
                Surface = "grass",
            }
        );
        made.Layers.Add(
            new GroundLayer
            {
                Name = "mud",
                Texture = "Ground/mud",
                Surface = "mud",
            }
        );
        byte[] all = new byte[32 * 32];
        byte[] none = new byte[32 * 32];
        // The first layer covers every cell in full and the second none. Paint swaps the two
        // values, so the weights of a cell still add up to 255.
        Array.Fill(all, byte.MaxValue);
        (made.Surfaces, made.SurfaceSide) = ([new LayerWeights(all), new LayerWeights(none)], 32);
        return made;
    }

    void Raise(int x, int z, float by)
    {
        // The area is kept before the write, since afterwards the old height would be gone. Its
        // corners are inclusive: one sample is given as the same corner twice.
        history.KeepHeights(new GridArea(x, z, x, z));
        level.Heights[z * level.Heights.Row + x] += by;
    }

    void Paint(int cell)
    {
        // Cells run row by row, 32 to a row, so cell 77 is x = 13, z = 2.
        history.KeepSurfaces(new GridArea(cell % 32, cell / 32, cell % 32, cell / 32));
        (level.Surfaces[0][cell], level.Surfaces[1][cell]) = (0, 255);
    }

    static LevelPlace Sign(float x) => new("Props/SignMud", new Vector3(x, 0, 5), 0, 1, []);

    /// <summary>All that the steps below change, in one line.</summary>
    string State =>
        $"{level.Heights[10 * level.Heights.Row + 12]} {level.Heights[0]} {level.Surfaces[1][77]} "
        + string.Join(',', level.Places.Select(static place => place.Position.X));

    [Fact]
    public void EveryStepIsTakenBackAndDoneAgain()
    {
        Action[] steps =
        [
            () =>
            {
                // One sample is raised twice in a step, with another in between. Undo has to bring
                // back the height from before the first call, not the one between them.
                Raise(12, 10, 3);
                Raise(0, 0, 1);
                Raise(12, 10, 2);
            },
            () => Paint(77),
            () => level.Places.Add(Sign(4)),
            () =>
            {
                Raise(12, 10, -7);
                // Replaces the place that the step before added, so undo must restore an element
                // and not just shorten the list.
                level.Places[0] = Sign(9);
            },
        ];
        // states[i] is the level before step i and states[i + 1] after it, which is why both loops
        // below compare with states[i].
        List<string> states = [State];
        foreach (Action step in steps)
        {
            history.Begin("Step");
            step();
            Assert.True(history.End());
            states.Add(State);
        }
        // If two states were alike, an undo that did nothing could pass unnoticed.
        Assert.Equal(states.Count, states.Distinct().Count());
        // The second round shows that going back and forth doesn't use up the history.
        for (int round = 0; round < 2; round++)
        {
            for (int i = steps.Length - 1; i >= 0; i--)
            {
                Assert.NotNull(history.Undo());
                Assert.Equal(states[i], State);
            }
            Assert.Null(history.Undo());
            for (int i = 1; i <= steps.Length; i++)
            {
                Assert.NotNull(history.Redo());
                Assert.Equal(states[i], State);
            }
            Assert.Null(history.Redo());
        }
    }

    [Fact]
    public void UnsavedWorkIsKnownAsSuchOnEveryWay()
    {
        Assert.True(history.IsSaved);
        Add(1);
        Add(2);
        history.MarkSaved();
        history.Undo();
        Assert.False(history.IsSaved);
        history.Redo();
        Assert.True(history.IsSaved);
        history.Undo();
        // The saved state can't come back by another way.
        Add(3);
        // Two steps are done again, as when it was saved, but the second is another one. Counting
        // steps alone would wrongly call this saved.
        Assert.False(history.IsSaved);
        history.Begin("Nothing");
        Assert.False(history.End());
    }

    void Add(float x)
    {
        history.Begin("Add");
        level.Places.Add(Sign(x));
        history.End();
    }

    [Fact]
    public void ASlidersWayIsOneStep()
    {
        foreach (float height in new[] { 30f, 40, 50 })
        {
            // With true, steps of the same name in a row become one, so a single undo leads past
            // 40 and 30 to the 45 from before the first.
            history.Begin("Sun", true);
            level.Day = level.Day with { SunHeight = height };
            history.End();
        }
        Assert.Single(history.Names);
        history.Undo();
        Assert.Equal(45, level.Day.SunHeight);
        history.Redo();
        Assert.Equal(50, level.Day.SunHeight);
    }

    /// <summary>A hill under a fence, a tree and a road lifts them; what the same step sets down stands right already.</summary>
    [Fact]
    public void WhatStandsOnTheGroundRisesWithIt()
    {
        // Samples lie 16 apart, so this spot is exactly sample (12, 10), which is raised below.
        Vector3 place = new(192, 0, 160);
        level.Places.Add(new LevelPlace("Props/FenceRail", place, 0, 1, []));
        level.Scatter.Add(new ScatterKind("Nature/Pine", [new ScatterPiece(place, 0, 1)]));
        level.Roads.Add(
            new LevelRoad(RoadNodeType.Dirt, 0, [place with { X = 100 }, place with { X = 290 }])
        );
        history.Begin("Hill");
        Raise(12, 10, 4);
        // The cone is set at the new height within the same step; lifting it too would put it at
        // 8.
        level.Places.Add(new LevelPlace("Props/Cone", place with { Y = 4 }, 0, 1, []));
        history.End();
        Assert.Equal([4, 4], level.Places.Select(static thing => thing.Position.Y));
        Assert.Equal(4, level.Scatter[0].Pieces[0].Position.Y);
        // Both ends of the road are far from the hill, so a height of 4 means that a point was
        // added between them. Undo takes it out again.
        Assert.Equal(4, level.Roads[0].Points.Max(static point => point.Y));
        history.Undo();
        Assert.Equal(0, Assert.Single(level.Places).Position.Y);
        Assert.Equal(2, level.Roads[0].Points.Count);
    }
}
