namespace Server;

/// <summary>The bots and their habits. They fill rooms and leaderboards, make friends and chat.</summary>
[Table("people")]
public sealed record PeopleRules
{
    public required IReadOnlyList<Person> People { get; init; }
    public required int FriendsFromStart { get; init; }

    /// <summary>Shortest and longest delay until a bot accepts a friend request, in seconds.</summary>
    public required IReadOnlyList<int> AcceptAfter { get; init; }

    /// <summary>Shortest and longest delay until a bot answers a chat message, in seconds.</summary>
    public required IReadOnlyList<int> ChatAnswerAfter { get; init; }
    public required IReadOnlyList<string> ChatAnswers { get; init; }

    /// <summary>Answers of an invited bot to chat messages in the lobby.</summary>
    public required IReadOnlyList<string> LobbyAnswers { get; init; }

    /// <summary>Draws a bot's answer from the lines, and the seconds until the bot gives it.</summary>
    public (int Seconds, string Line) Answer(IReadOnlyList<string> lines, Random chance) =>
        (chance.Next(ChatAnswerAfter[0], ChatAnswerAfter[1] + 1), lines[chance.Next(lines.Count)]);

    public required RequestRules SendRequests { get; init; }

    /// <summary>Share of the bots that is online.</summary>
    public required double Online { get; init; }

    /// <summary>Shortest and longest time until a bot changes its status, in seconds.</summary>
    public required IReadOnlyList<int> StaysFor { get; init; }

    /// <summary>
    /// Shortest and longest time between two invitations to matches that a player gets from bots, in seconds. Only bots who are the player's friends invite.
    /// </summary>
    public required IReadOnlyList<int> InviteEvery { get; init; }

    /// <summary>Ids of the events to which bots invite players.</summary>
    public required IReadOnlyList<string> InviteTo { get; init; }

    /// <summary>Shortest and longest delay until an invited bot comes, in seconds. A bot that is offline takes twice as long.</summary>
    public required IReadOnlyList<int> ComeAfter { get; init; }
}
