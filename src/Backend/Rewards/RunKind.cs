namespace Vostrane.Backend;

/// <summary>The kinds of missions.</summary>
public enum RunKind
{
    /// <summary>A drive through checkpoints against the clock.</summary>
    Run,

    /// <summary>A slow drive over rocks, through checkpoints.</summary>
    Crawl,
    Race,

    /// <summary>A fight in which the last vehicle that still runs wins.</summary>
    Derby,
}
