using System.Collections;

namespace Vostrane.Game;

/// <summary>Shows a line of text for three seconds in place of each advert, to test when adverts appear and what they pay.</summary>
public sealed class TestAdverts : Component, IAdverts
{
    const float Length = 3;
    bool isPersonal;

    public void Begin(bool isPersonal) => this.isPersonal = isPersonal;

    public void Show(bool isWanted, Action closed) => StartRoutine(Play(isWanted, closed));

    IEnumerator Play(bool isWanted, Action closed)
    {
        Notices.Current?.Block(true);
        string kind = isPersonal ? "Personalised test advert" : "Test advert";
        Notices.Current?.TellInPassing(isWanted ? $"{kind} with a reward" : kind);
        yield return Wait.RealSeconds(Length);
        Notices.Current?.Block(false);
        closed();
    }
}
