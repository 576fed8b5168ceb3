using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>One word or phrase with what it stands for.</summary>
/// <param name="Whom">Those who may be meant by a name: several when it fits more than one.</param>
/// <param name="Rooms">The same for a room.</param>
public sealed record Word(string Text, Sense Sense)
{
    public Sitter[] Whom { get; init; } = [];
    public string[] Rooms { get; init; } = [];

    public bool IsPerson => Sense is Name or I or We or You or He or Everyone or Anyone or Someone or Nobody;

    /// <summary>"Ida dude": he speaks to her.</summary>
    public bool IsHailed { get; init; }

    /// <summary>One of the table is meant.</summary>
    public bool IsSomebody => Sense is Name or I or We or You or He;

    /// <summary>"Me" and "him" begin no sentence.</summary>
    public bool IsObject => Text is "me" or "him" or "us" or "them" or "myself";

    public override string ToString() => $"{Text}:{Sense}{string.Join('/', [.. Whom.Select(who => who.Name), .. Rooms])}";
}
