/*
 * Checks that a mesh can drop its arrays and still give the same data later. Both tests call LetGo
 * on a mesh from a model file and then read its properties, once untouched and once altered.
 */
namespace Vostrane.Tests;

/// <summary>Meshes that let go of their arrays, as when a scene stands, and are asked for them after all.</summary>
public sealed class MeshTests
{
    static Mesh Read() =>
        ModelFile
            .Read(Resources.FileOf("Props/ParkedTruck", ".glb")!)
            .Children.First(static node => node.Mesh is { Parts.Length: > 1 })
            .Mesh!;

    [Fact]
    public void TheyReadTheSameAgain()
    {
        Mesh whole = Read();
        Mesh mesh = Read();
        mesh.LetGo();
        Assert.Equal(whole.Count, mesh.Count);
        Assert.Equal(whole.Positions, mesh.Positions);
        Assert.Equal(whole.Normals, mesh.Normals);
        Assert.Equal(whole.Coordinates, mesh.Coordinates);
        Assert.Equal(whole.Colours, mesh.Colours);
        Assert.Equal(whole.Parts, mesh.Parts);
    }

    [Fact]
    public void WhatWasChangedStays()
    {
        Mesh mesh = Read();
        mesh.LetGo();
        mesh.Positions[0] = Vector3.One;
        // Announces the edit; the second LetGo must then keep the altered positions rather than
        // fall back to the file.
        mesh.Changed();
        mesh.LetGo();
        Assert.Equal(Vector3.One, mesh.Positions[0]);
    }
}
