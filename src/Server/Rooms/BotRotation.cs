namespace Server.Rooms;

/// <summary>Picks bots to fill seats in turn: a bot only comes again after all others that could have come instead.</summary>
public sealed class BotRotation(Random chance)
{
    readonly Dictionary<string, int> mRounds = [];

    public RoomPlayer? Next(IReadOnlyCollection<RoomPlayer> people)
    {
        RoomPlayer? next = people.OrderBy(RoundOf).ThenBy(_ => chance.Next()).FirstOrDefault();
        if (next is null) return null;
        int round = people.Max(RoundOf);
        mRounds[next.Id] = RoundOf(next) < round ? round : round + 1;
        return next;
    }

    int RoundOf(RoomPlayer person) => mRounds.GetValueOrDefault(person.Id);
}
