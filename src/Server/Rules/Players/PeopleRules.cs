namespace Server;

/// <summary>The people who are always there: they fill rooms and boards, make friends and chat.</summary>
[Table("people")]
public sealed record PeopleRules
{
    public required IReadOnlyList<Person> People { get; init; }
    public required int FriendsFromStart { get; init; }

    /// <summary>Seconds until a friend request is accepted, from and to.</summary>
    public required IReadOnlyList<int> AcceptAfter { get; init; }

    public required RequestRules SendRequests { get; init; }
}
