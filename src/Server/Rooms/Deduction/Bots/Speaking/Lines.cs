using System.Text.Json;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>What bots say at meetings.</summary>
/// <param name="Lines">
/// Sentences by the names of <see cref="ClaimKind"/> and <see cref="Wording"/>. (A) stands for the player whom they are about, (B) for the victim or
/// a second player, and (R) for the room, as in "in the kitchen".
/// </param>
[Table("speech")]
public sealed record SpeechRules(Dictionary<string, string[]> Lines) : ICheckedRules
{
    /// <summary>Kinds without sentences of their own: only players use them, or bots always say them in a special wording.</summary>
    static readonly ClaimKind[] sUnsaid =
    [
        ClaimKind.AsksSight, ClaimKind.AsksBody, ClaimKind.AsksGuilt, ClaimKind.AsksCertainty, ClaimKind.AsksTrust, ClaimKind.AsksSide,
        ClaimKind.AsksCompany, ClaimKind.AsksRoom, ClaimKind.AsksOther, ClaimKind.AsksWaiver,
    ];

    /// <summary>Finds claims for which there are no sentences. Otherwise, bots would lack them in the middle of a match.</summary>
    public IEnumerable<string> FindProblems() =>
        from meaning in Enum.GetNames<ClaimKind>().Concat(Enum.GetNames<Wording>()).Except(sUnsaid.Select(kind => kind.ToString()))
        where Lines.GetValueOrDefault(meaning) is not { Length: > 0 }
        select $"there are no words for \"{meaning}\"";
}

/// <summary>Finds a sentence for each claim, if possible a new one each time.</summary>
sealed class Lines(GameContent content, Random chance)
{
    readonly Dictionary<string, string[]> mLines = content.Rules.Read<SpeechRules>().Lines;

    /// <summary>Rooms as they are called in the quick chat: "in the kitchen", "on the prison grounds".</summary>
    readonly string[] mPlaces = [.. PlacesIn(content)];
    readonly HashSet<(Suspect By, string Line)> mSaid = [];

    public void Begin() => mSaid.Clear();

    /// <summary>
    /// A sentence for a claim: preferably one that the speaker hasn't used yet, and of those the one that tells most. Null if the speaker has used all of
    /// them and may not repeat one.
    /// </summary>
    public string? For(Claim claim, bool mayRepeat)
    {
        if (claim.Because is { } reason)
        {
            // Both parts may repeat earlier sentences, since neither can be left out.
            string? reasonText = For(reason, mayRepeat: true);
            string? claimText = For(claim with { Because = null }, mayRepeat: true);
            // "On second thought: it was Ida.", but "It was Ida. That's my vote."
            return claim.Kind == ClaimKind.Turns ? $"{claimText} {reasonText}" : $"{reasonText} {claimText}";
        }
        string? place = claim.Room.Length > 0 ? PlaceOf(claim.Room) : null;
        (string Blank, string? Fill)[] fills = [("(A)", claim.Whom?.Name), ("(B)", claim.With?.Name), ("(R)", place)];
        string meaning = claim.Wording?.ToString() ?? claim.Kind.ToString();
        var possible = mLines[meaning].Where(CanFill).Where(line => mayRepeat || !IsUsedBySpeaker(line));
        string? line = possible.OrderBy(IsUsedBySpeaker)
            .ThenByDescending(CountBlanks)
            .ThenBy(IsUsedByAnybody)
            .ThenBy(_ => chance.Next())
            .FirstOrDefault();
        if (line is null) return null;
        mSaid.Add((claim.By, line));
        bool beginsWithRoom = line.StartsWith("(R)", StringComparison.Ordinal);
        foreach (var (blank, fill) in fills) line = line.Replace(blank, fill, StringComparison.Ordinal);
        return beginsWithRoom ? char.ToUpperInvariant(line[0]) + line[1..] : line;

        bool IsUsedBySpeaker(string line) => mSaid.Contains((claim.By, line));
        bool IsUsedByAnybody(string line) => mSaid.Any(said => said.Line == line);
        bool CanFill(string line) => fills.All(pair => pair.Fill is not null || !line.Contains(pair.Blank, StringComparison.Ordinal));
        int CountBlanks(string line) => fills.Count(pair => line.Contains(pair.Blank, StringComparison.Ordinal));
    }

    /// <summary>The room with its preposition, such as "in the kitchen". For "hall", "in the hall" is preferred to "in the dining hall".</summary>
    string PlaceOf(string room) =>
        mPlaces.Where(place => place.EndsWith(" " + room, StringComparison.OrdinalIgnoreCase)).MinBy(place => place.Length) ?? "in the " + room;

    /// <summary>Takes the places from sentences such as "I was in the kitchen."</summary>
    static IEnumerable<string> PlacesIn(GameContent content)
    {
        const string chat = "QuickChatGamePlay", before = "I was ";
        return from topic in content.Config($"jsons/{chat}").GetProperty(chat).EnumerateArray()
               where topic.GetProperty("id").GetString()!.StartsWith("QG-where", StringComparison.Ordinal)
               from line in topic.GetProperty("subcat").EnumerateArray()
               select line.GetProperty("msg").GetString()![before.Length..^1];
    }
}
