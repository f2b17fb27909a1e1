namespace Vostrane.Engine;

/// <summary>A line of a text file and its number, counted from 1.</summary>
public readonly record struct TextLine(int Number, string Text);
