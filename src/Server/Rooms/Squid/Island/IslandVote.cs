using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Squid.Island;

/// <summary>The vote for the next round, by the squad that has pressed the buzzer.</summary>
public sealed class IslandVote(IslandSquad squad, List<SquidGameType> offered)
{
    readonly Dictionary<Contestant, SquidGameType> mVotes = [];

    public IslandSquad Squad { get; } = squad;
    public IReadOnlyList<SquidGameType> Offered { get; } = offered;
    public bool IsComplete => !Squad.Present.Any(IsAwaited);

    /// <summary>The rounds for which players have voted. Bots tend to agree with them.</summary>
    public IReadOnlyList<SquidGameType> PlayerVotes => [.. mVotes.Where(v => !v.Key.IsBot).Select(v => v.Value)];
    public bool WaitsForPlayers => Squad.Present.Any(m => !m.IsBot && IsAwaited(m));

    /// <summary>Counts a vote. Returns false if this member may not vote for the round, or has voted already.</summary>
    public bool Take(Contestant who, SquidGameType round)
    {
        bool mayVote = Squad.Present.Contains(who) && Offered.Contains(round);
        return mayVote && mVotes.TryAdd(who, round);
    }

    public bool HasVoted(Contestant who) => mVotes.ContainsKey(who);

    /// <summary>The round with the most votes. In a tie, chance decides.</summary>
    public SquidGameType Choose(Random chance) => Offered.OrderByDescending(VotesFor).ThenBy(_ => chance.Next()).First();

    /// <param name="isOver">True once the vote is over. Until then, the description doesn't say who has voted for what.</param>
    public KeyValues[] Describe(bool isOver)
    {
        return [.. Offered.Select(DescribeRound)];

        KeyValues DescribeRound(SquidGameType round)
        {
            string[] voters = isOver ? [.. mVotes.Where(v => v.Value == round).Select(v => v.Key.Id)] : [];
            return new KeyValues(capacity: 2).PutByte(SquidIslandGameData.SRGAME, (byte)round).PutTexts(SquidIslandGameData.VOTES, voters);
        }
    }

    /// <summary>Whether the member still has to vote. Nobody waits for disconnected players.</summary>
    bool IsAwaited(Contestant member) => !mVotes.ContainsKey(member) && (member.IsBot || member.Seat.Visitor is not null);

    int VotesFor(SquidGameType round) => mVotes.Values.Count(vote => vote == round);
}
