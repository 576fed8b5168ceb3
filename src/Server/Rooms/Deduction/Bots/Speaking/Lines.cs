using System.Text.Json;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>What bots say at the table, in the words of the game.</summary>
/// <param name="Lines">
/// By what they mean. (A) is of whom they speak, (B) who is dead there or was there too, (R) the room as in "in the kitchen".
/// </param>
[Table("speech")]
public sealed record SpeechRules(Dictionary<string, string[]> Lines) : ICheckedRules
{
    /// <summary>Only players claim these, or bots say them in other words.</summary>
    static readonly ClaimKind[] sUnsaid =
    [
        ClaimKind.AsksSight, ClaimKind.AsksBody, ClaimKind.AsksGuilt, ClaimKind.AsksCertainty, ClaimKind.AsksTrust, ClaimKind.AsksSide,
        ClaimKind.AsksCompany, ClaimKind.AsksRoom, ClaimKind.AsksOther, ClaimKind.AsksWaiver,
    ];

    /// <summary>For whatever bots may mean there must be words, or they would lack them in the middle of a match.</summary>
    public IEnumerable<string> FindProblems() =>
        from meaning in Enum.GetNames<ClaimKind>().Concat(Enum.GetNames<Wording>()).Except(sUnsaid.Select(kind => kind.ToString()))
        where Lines.GetValueOrDefault(meaning) is not { Length: > 0 }
        select $"there are no words for \"{meaning}\"";
}

/// <summary>Finds the words for a claim, and for the same thing others each time.</summary>
sealed class Lines(GameContent content, Random chance)
{
    static readonly string[] sBlanks = ["(A)", "(B)", "(R)"];

    readonly Dictionary<string, string[]> mLines = content.Rules.Read<SpeechRules>().Lines;

    /// <summary>As players find them in their chat: "in the kitchen", "on the prison grounds".</summary>
    readonly string[] mPlaces = [.. PlacesIn(content)];
    readonly HashSet<(Suspect By, string Line)> mSaid = [];

    public void Begin() => mSaid.Clear();

    /// <summary>The line that tells most of it, and best one that nobody has said yet; null when he has said them all.</summary>
    public string? For(Claim claim, bool mayRepeat)
    {
        if (claim.Because is { } reason)
        {
            string? said = For(reason, mayRepeat: true), vote = For(claim with { Because = null }, mayRepeat: true);
            return claim.Kind == ClaimKind.Turns ? $"{vote} {said}" : $"{said} {vote}";
        }
        string?[] fills = [claim.Whom?.Name, claim.With?.Name, claim.Room.Length > 0 ? PlaceOf(claim.Room) : null];
        string? line = mLines[claim.Wording?.ToString() ?? claim.Kind.ToString()]
            .Where(line => sBlanks.Zip(fills).All(blank => blank.Second is not null || !line.Contains(blank.First, StringComparison.Ordinal)))
            .Where(line => mayRepeat || !mSaid.Contains((claim.By, line)))
            .OrderBy(line => mSaid.Contains((claim.By, line)))
            .ThenByDescending(line => sBlanks.Count(blank => line.Contains(blank, StringComparison.Ordinal)))
            .ThenBy(line => mSaid.Any(said => said.Line == line)).ThenBy(_ => chance.Next()).FirstOrDefault();
        if (line is null) return null;
        mSaid.Add((claim.By, line));
        bool beginsWithRoom = line.StartsWith("(R)", StringComparison.Ordinal);
        foreach (var (blank, fill) in sBlanks.Zip(fills)) line = line.Replace(blank, fill, StringComparison.Ordinal);
        return beginsWithRoom ? char.ToUpperInvariant(line[0]) + line[1..] : line;
    }

    string PlaceOf(string room) =>
        mPlaces.Where(place => place.EndsWith(" " + room, StringComparison.OrdinalIgnoreCase)).MinBy(place => place.Length) ?? "in the " + room;

    static IEnumerable<string> PlacesIn(GameContent content)
    {
        const string chat = "QuickChatGamePlay", before = "I was ";
        return from topic in content.Config($"jsons/{chat}").GetProperty(chat).EnumerateArray()
               where topic.GetProperty("id").GetString()!.StartsWith("QG-where", StringComparison.Ordinal)
               from line in topic.GetProperty("subcat").EnumerateArray()
               select line.GetProperty("msg").GetString()![before.Length..^1];
    }
}
