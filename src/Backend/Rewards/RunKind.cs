namespace Vostrane.Backend;

/// <summary>The kinds of missions.</summary>
public enum RunKind
{
    /// <summary>Through checkpoints, against the clock.</summary>
    Run,

    /// <summary>Through checkpoints too, but slowly over rocks.</summary>
    Crawl,
    Race,

    /// <summary>The last vehicle that still runs wins.</summary>
    Derby,
}
