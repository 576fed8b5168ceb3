using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Squid.Island;

/// <summary>The squad that pressed the buzzer chooses the next round.</summary>
public sealed class IslandVote(IslandSquad squad, List<SquidGameType> offered)
{
    readonly Dictionary<Contestant, SquidGameType> mVotes = [];

    public IslandSquad Squad { get; } = squad;
    public IReadOnlyList<SquidGameType> Offered { get; } = offered;
    public bool IsComplete => !Squad.Present.Any(IsAwaited);

    /// <summary>What people have voted for; bots like to follow.</summary>
    public IReadOnlyList<SquidGameType> OfPeople => [.. mVotes.Where(v => !v.Key.IsBot).Select(v => v.Value)];
    public bool WaitsForPeople => Squad.Present.Any(m => !m.IsBot && IsAwaited(m));

    /// <summary>False for who may not vote, or has voted.</summary>
    public bool Take(Contestant who, SquidGameType round) => Squad.Present.Contains(who) && Offered.Contains(round) && mVotes.TryAdd(who, round);

    public bool HasVoted(Contestant who) => mVotes.ContainsKey(who);

    /// <summary>Equally many votes: the lot decides.</summary>
    public SquidGameType Choose(Random chance) => Offered.OrderByDescending(VotesFor).ThenBy(_ => chance.Next()).First();

    /// <param name="isOver">Before that nobody hears who wants what.</param>
    public KeyValues[] Describe(bool isOver) => [.. Offered.Select(round => new KeyValues(3).PutByte(SquidIslandGameData.SRGAME, (byte)round)
        .PutTexts(SquidIslandGameData.VOTES, isOver ? [.. mVotes.Where(v => v.Value == round).Select(v => v.Key.Id)] : []))];

    /// <summary>Who is cut off holds nobody up.</summary>
    bool IsAwaited(Contestant member) => !mVotes.ContainsKey(member) && (member.IsBot || member.Seat.Visitor is not null);

    int VotesFor(SquidGameType round) => mVotes.Values.Count(vote => vote == round);
}
