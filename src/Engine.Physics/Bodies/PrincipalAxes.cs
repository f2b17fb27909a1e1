using System.Numerics;
using Jitter2.LinearMath;

namespace Vostrane.Engine;

/// <summary>Finds the axes about which a body turns without wobbling.</summary>
static class PrincipalAxes
{
    /// <summary>
    /// Returns the moments of inertia about the principal axes, and the rotation from these to the axes in which the inertia
    /// matrix is given.
    /// </summary>
    public static (Vector3 Moments, Quaternion Rotation) Of(JSymmetricMatrix m)
    {
        // Jacobi's method: each rotation removes the largest value off the diagonal, until none is left.
        Span<double> a = [m.M11, m.M12, m.M13, m.M12, m.M22, m.M23, m.M13, m.M23, m.M33];
        Quaternion turn = Quaternion.Identity;
        double scale = Math.Abs(a[0]) + Math.Abs(a[4]) + Math.Abs(a[8]);
        for (int round = 0; round < 24; round++)
        {
            int i = 0;
            int j = 1;
            if (Math.Abs(a[2]) > Math.Abs(a[1]))
                j = 2;
            if (Math.Abs(a[5]) > Math.Abs(a[i * 3 + j]))
                (i, j) = (1, 2);
            double mixed = a[i * 3 + j];
            if (Math.Abs(mixed) <= 1e-6 * scale)
                break;
            double angle = 0.5 * Math.Atan2(2 * mixed, a[i * 3 + i] - a[j * 3 + j]);
            (double sin, double cos) = Math.SinCos(angle);
            Span<double> r = [1, 0, 0, 0, 1, 0, 0, 0, 1];
            r[i * 3 + i] = r[j * 3 + j] = cos;
            r[i * 3 + j] = -sin;
            r[j * 3 + i] = sin;
            Turn(a, r);
            Vector3 axis =
                i == 0
                    ? j == 1
                        ? Vector3.UnitZ
                        : -Vector3.UnitY
                    : Vector3.UnitX;
            turn = Quaternion.Normalize(turn * Quaternion.CreateFromAxisAngle(axis, (float)angle));
        }
        return (new Vector3((float)a[0], (float)a[4], (float)a[8]), turn);
    }

    /// <summary>Rotates the matrix a by the rotation matrix r, in place: a = r transposed * a * r.</summary>
    static void Turn(Span<double> a, ReadOnlySpan<double> r)
    {
        Span<double> half = stackalloc double[9];
        for (int i = 0; i < 3; i++)
        for (int j = 0; j < 3; j++)
            half[i * 3 + j] = a[i * 3] * r[j] + a[i * 3 + 1] * r[3 + j] + a[i * 3 + 2] * r[6 + j];
        for (int i = 0; i < 3; i++)
        for (int j = 0; j < 3; j++)
            a[i * 3 + j] = r[i] * half[j] + r[3 + i] * half[3 + j] + r[6 + i] * half[6 + j];
    }
}
