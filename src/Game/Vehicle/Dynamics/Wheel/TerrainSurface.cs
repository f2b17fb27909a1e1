namespace Vostrane.Game;

/// <summary>Finds the ground's layers at a point.</summary>
public static class TerrainSurface
{
    /// <summary>Index of the strongest ground layer at a point; the first one if several are equal.</summary>
    public static int GetMainTexture(Vector3 worldPos, SurfaceTypes ground)
    {
        int cell = CellAt(worldPos, ground);
        int main = 0;
        byte most = 0;
        for (int i = 0; i < ground.weights.Length; i++)
            if (ground.weights[i][cell] > most)
                (main, most) = (i, ground.weights[i][cell]);
        return main;
    }

    static int CellAt(Vector3 worldPos, SurfaceTypes ground)
    {
        Vector3 local = worldPos - ground.Position;
        int x = (int)(local.X / ground.size * ground.weightSide);
        int z = (int)(local.Z / ground.size * ground.weightSide);
        bool outside = (uint)x >= (uint)ground.weightSide || (uint)z >= (uint)ground.weightSide;
        return outside ? 0 : z * ground.weightSide + x;
    }
}
