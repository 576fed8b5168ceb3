namespace Server;

/// <summary>The people who are always there: they fill rooms and boards, make friends and chat.</summary>
[Table("people")]
public sealed record PeopleRules
{
    public required IReadOnlyList<Person> People { get; init; }
    public required int FriendsFromStart { get; init; }

    /// <summary>Seconds until a friend request is accepted, from and to.</summary>
    public required IReadOnlyList<int> AcceptAfter { get; init; }

    /// <summary>Seconds until one of them answers a friend in the chat, from and to.</summary>
    public required IReadOnlyList<int> ChatAnswerAfter { get; init; }
    public required IReadOnlyList<string> ChatAnswers { get; init; }

    /// <summary>What they say where a match is about to begin.</summary>
    public required IReadOnlyList<string> LobbyAnswers { get; init; }

    /// <summary>Somebody wrote to one of them; later he says one of these lines.</summary>
    public (int Seconds, string Line) Answer(IReadOnlyList<string> lines, Random chance) =>
        (chance.Next(ChatAnswerAfter[0], ChatAnswerAfter[1] + 1), lines[chance.Next(lines.Count)]);

    public required RequestRules SendRequests { get; init; }

    /// <summary>Share of them that is awake.</summary>
    public required double Online { get; init; }

    /// <summary>Seconds until one of them does something else, from and to.</summary>
    public required IReadOnlyList<int> StaysFor { get; init; }

    /// <summary>Seconds until a friend who is awake invites a player, from and to, and the events to which he does.</summary>
    public required IReadOnlyList<int> InviteEvery { get; init; }
    public required IReadOnlyList<string> InviteTo { get; init; }

    /// <summary>Seconds until one of them comes when he is invited, from and to; a sleeper takes twice as long.</summary>
    public required IReadOnlyList<int> ComeAfter { get; init; }
}
