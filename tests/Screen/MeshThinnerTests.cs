/*
 * Builds a flat grid, has MeshThinner.Thin take triangles out of it, and checks that the lighting
 * normals stay nearly the same at every original point. Panel makes the input; the test finds the
 * nearest remaining triangle for each point and blends its corner normals there. The thinned
 * corners still index the whole mesh's positions and normals.
 */
namespace Vostrane.Tests;

/// <summary>What is left of a mesh looks as the whole one does.</summary>
public sealed class MeshThinnerTests
{
    const int Columns = 21;
    const int Rows = 11;

    /// <summary>Two metres by one, level, with a rim that looks a little aside, as pressed panels have.</summary>
    static Mesh Panel()
    {
        List<Vector3> places = [];
        List<Vector3> normals = [];
        List<int> corners = [];
        for (int row = 0; row < Rows; row++)
        for (int column = 0; column < Columns; column++)
        {
            places.Add(new Vector3(column * 0.1f, 0, row * 0.1f));
            bool isRim = row is 0 or Rows - 1 || column is 0 or Columns - 1;
            // Rim normals lean about 14 degrees along X, so a long triangle from rim to middle
            // would spread that lean inwards.
            normals.Add(Vector3.Normalize(new Vector3(isRim ? 0.25f : 0, 1, 0)));
            // The last row and column only close the cells before them: 20 by 10 cells make 400
            // triangles, or 1200 corners.
            if (row == Rows - 1 || column == Columns - 1)
                continue;
            int at = row * Columns + column;
            corners.AddRange([at, at + Columns, at + 1, at + 1, at + Columns, at + Columns + 1]);
        }
        return new Mesh
        {
            Positions = [.. places],
            Normals = [.. normals],
            Parts =
            [
                [.. corners],
            ],
        };
    }

    [Fact]
    public void ABroadPanelShinesWithoutDents()
    {
        Mesh panel = Panel();
        int[] left = MeshThinner.Thin(panel, 0.006f, false)[0];
        // At most 900 of the 1200 corners may stay, and an empty result fails too.
        Assert.InRange(left.Length, 1, panel.Parts[0].Length * 3 / 4);
        for (int point = 0; point < panel.Positions.Length; point++)
        {
            // The light of a place is that of the triangle it lies on.
            float nearest = float.PositiveInfinity;
            Vector3 light = default;
            for (int i = 0; i < left.Length; i += 3)
            {
                (int a, int b, int c) = (left[i], left[i + 1], left[i + 2]);
                Vector3[] p = panel.Positions;
                Vector3 w = NearestShares.Of(p[point], p[a], p[b], p[c]);
                float far = Vector3.Distance(p[a] * w.X + p[b] * w.Y + p[c] * w.Z, p[point]);
                if (far >= nearest)
                    continue;
                nearest = far;
                Vector3[] n = panel.Normals;
                light = Vector3.Normalize(n[a] * w.X + n[b] * w.Y + n[c] * w.Z);
            }
            // 0.06 between unit vectors is some 3.4 degrees, while a rim normal is about 0.24 away
            // from a level one.
            Assert.InRange(Vector3.Distance(light, panel.Normals[point]), 0, 0.06f);
        }
    }
}
