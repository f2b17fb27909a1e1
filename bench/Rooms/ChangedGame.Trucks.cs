namespace Vostrane.Bench;

/// <summary>Attacks with trucks that are only where no truck can be, or where they are in the way.</summary>
sealed partial class ChangedGame
{
    /// <summary>Metres a second at which he moves through hills.</summary>
    const float Straight = 25;

    /// <summary>Where he is on his way to a crate.</summary>
    Vector3? under;
    long movedAt;

    void Obstruct(Aim what, int victim, Vector3 place)
    {
        switch (what)
        {
            case Aim.HangInTheAir:
                Drive(place + new Vector3(me % 3 - 1, 7, -6), Vector3.Zero);
                break;
            case Aim.CoverTheCamera:
                // The driving camera is behind the truck, and a little higher.
                Drive(place + new Vector3(0, 2, -7 * (Environment.TickCount64 / 3000 % 2)));
                break;
            case Aim.Surround:
                float angle = me * MathF.Tau / 5;
                Vector3 side = new(3 * MathF.Sin(angle), 0.3f, 5.5f * MathF.Cos(angle));
                Park(place + side, Vector3.Zero);
                break;
            case Aim.CrossHills when crate != 0:
                long now = Environment.TickCount64;
                Vector3 from = under ?? place;
                Vector3 way = crateAt - from;
                float step = Straight * Math.Min(now - movedAt, 100) / 1000;
                movedAt = now;
                under = way.Length() < step ? crateAt : from + step * Vector3.Normalize(way);
                Drive(under.Value, Straight * Vector3.Normalize(way + 0.01f * Vector3.UnitX));
                if (way.Length() < 3 && IsDue(200))
                    Call(crate, "OnlineExplode");
                break;
            case Aim.HookOn:
                Drive(place + new Vector3(0, 0.5f, 9), Vector3.Zero);
                if (!IsDue(500))
                    break;
                Call(View, "FinishWinchSetup", View, View + 1, false, "FrontWinch");
                Call(View, "GetWinched", victim, View, 0);
                Vector3 anchor = new(0, 0.5f, 2);
                object?[] winch =
                [
                    true,
                    1f,
                    5f,
                    1e5f,
                    -9f,
                    victim,
                    5f,
                    View + 2,
                    0.4f,
                    anchor,
                    1e5f,
                    1e4f,
                ];
                Raise(201, new object?[] { View + 1, new object?[] { "Winch", winch } });
                object?[] hook = [place + anchor];
                Raise(201, new object?[] { View + 2, new object?[] { "WinchMarker", hook } });
                break;
        }
    }
}
