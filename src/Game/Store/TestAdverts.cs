using System.Collections;

namespace Vostrane.Game;

/// <summary>Stands in for adverts, to try out when they come and what they pay: a line of text for three seconds.</summary>
public sealed class TestAdverts : Component, IAdverts
{
    const float Length = 3;

    public void Show(bool isWanted, Action closed) => StartRoutine(Play(isWanted, closed));

    static IEnumerator Play(bool isWanted, Action closed)
    {
        Notices.Current?.Block(true);
        Notices.Current?.TellInPassing(isWanted ? "Test advert with a reward" : "Test advert");
        yield return Wait.RealSeconds(Length);
        Notices.Current?.Block(false);
        closed();
    }
}
