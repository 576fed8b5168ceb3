namespace Server.Tests.Rooms;

/// <summary>Lets five friends do random things, and checks after each that they find the party as they would expect.</summary>
sealed class RandomEvening(string place, int seed) : IAsyncDisposable
{
    const int kSteps = 20;
    static readonly string[] sFriends = ["Ann", "Bob", "Cat", "Dan", "Eve"];

    readonly Random mChance = new(seed);
    readonly Evening mEvening = new(place);
    readonly List<string> mStory = [];

    /// <summary>The private room in which each player was last with others, and with whom.</summary>
    readonly Dictionary<string, (int Room, HashSet<string> Friends)> mWith = sFriends.ToDictionary(name => name, _ => (0, new HashSet<string>()));

    /// <summary>Who has opened each room, by its number.</summary>
    readonly Dictionary<int, string> mOpeners = [];

    readonly HashSet<(string Who, string By)> mPutOut = [];

    /// <summary>Players who are still at the results.</summary>
    readonly HashSet<string> mAtResults = [];
    List<Place> mRooms = [];

    public override string ToString() => string.Join(", ", mStory);

    public ValueTask DisposeAsync() => mEvening.DisposeAsync();

    /// <summary>Plays the evening. Returns the first thing that wasn't as expected, or null.</summary>
    public async Task<string?> Play()
    {
        for (int step = 0; step < kSteps; step++)
        {
            string who = mChance.Next(40) == 0 ? "Server" : sFriends[mChance.Next(sFriends.Length)];
            string[] can = who == "Server" ? ["starts"] : [.. Can(who)];
            string what = can[mChance.Next(can.Length)];
            mStory.Add($"{who} {what}");
            string outcome = await Do(who, what.Split(' '));
            mStory[^1] += " > " + outcome;
            List<Place> before = mRooms;
            mRooms = await mEvening.Look();
            if (Judge(who, what.Split(' '), outcome.Contains('_'), before) is { } fault)
            {
                mStory.Add(fault);
                return fault;
            }
            Remember(who, what, outcome.Contains('_'), before);
        }
        return null;
    }

    async Task<string> Do(string who, string[] what)
    {
        if (what is not ["is", "called", "to", _, "by", var caller, .., var how]) return await mEvening.Do([who, .. what]);
        if (how == "banner")
        {
            await mEvening.Do([caller, "invites", who]);
            mPutOut.Remove((who, caller));
        }
        return await mEvening.Do([who, .. what[..4]]);
    }

    /// <summary>Returns what a player can do next. Some things come several times, which makes them more likely.</summary>
    IEnumerable<string> Can(string who)
    {
        Place? at = Of(who);
        bool isApart = at is null || mAtResults.Contains(who);
        if (isApart)
        {
            yield return "opens";
            if (mWith[who].Room > 0)
                for (int i = 0; i < 3; i++) yield return "returns";
            foreach (Place room in mRooms.Where(room => !room.IsAmongStrangers && room != at))
                foreach (string caller in room.Players)
                    foreach (string how in new[] { "code", "banner" }) yield return $"is called to {room.Number} by {caller} with a {how}";
            if (at is not null) yield return "leaves";
            yield break;
        }
        yield return "leaves";
        yield return "loses his line";
        if (at!.IsAmongStrangers)
        {
            // No match begins for a mere spectator.
            if (!at.Players.Contains(who)) yield break;
            yield return "waits for the match";
            yield return "plays on";
            yield break;
        }
        if (at.Leader != who || !at.Players.Contains(who)) yield break;
        yield return "plays";
        if (!at.There.Any(mAtResults.Contains))
            for (int i = 0; i < 2; i++) yield return "leads out";
        foreach (string friend in at.Players.Where(friend => friend != who && !mAtResults.Contains(friend))) yield return "puts out " + friend;
        if (at.StandsIn) yield break;
        yield return "locks";
        foreach (string friend in at.There.Except(at.Players)) yield return "asks in " + friend;
    }

    string? Judge(string who, string[] what, bool isRefused, List<Place> before)
    {
        if (mRooms.Exists(IsTakenFromOpener)) return "whoever has opened a room leads it";
        Place? now = Of(who), was = before.Find(room => room.There.Contains(who));
        switch (what)
        {
            case ["opens"]: return now is { StandsIn: false } && now.Leader == who ? null : "whoever opens a room leads it";
            case ["is", "called", "to", _, "by", var caller, ..]: return JudgeCall(who, isRefused, before.Find(room => room.There.Contains(caller))!, caller);
            case ["returns"] when was is null: return JudgeReturn(who, isRefused, before);
            case ["puts", "out", var friend]: return was!.StandsIn && Of(friend) != now ? "who stands in puts nobody out" : null;
            case ["leads", "out"]: return now is { IsAmongStrangers: true } && was!.There.All(now.There.Contains) ? null : "among strangers all stay together";
            default: return null;
        }
    }

    /// <summary>Whether somebody else leads a room although the player who has opened it is there.</summary>
    bool IsTakenFromOpener(Place room)
    {
        if (!mOpeners.TryGetValue(room.Number, out string? opener) || room.Leader == opener) return false;
        // Players at the results aren't back yet, and the server forgets a room in which nobody has met.
        return room.Players.Contains(opener) && !mAtResults.Contains(opener) && mWith[opener].Friends.Count > 0;
    }

    string? JudgeCall(string who, bool isRefused, Place called, string caller)
    {
        if (isRefused) return MayBeUnwanted(who, called) ? null : "nobody is refused whom no host has put out";
        if (IsUnwanted(who, called)) return "whom a host has put out stays out";
        return Of(who)?.There.Contains(caller) == true ? null : "whoever is called comes to the friend who called him";
    }

    string? JudgeReturn(string who, bool isRefused, List<Place> before)
    {
        var (last, friends) = mWith[who];
        // The matches of some may have been decided in the meantime.
        string[] waiting = [.. Waiting(who, before).Intersect(Waiting(who, mRooms))];
        if (isRefused)
        {
            // A player who has only watched in a locked room counts as a newcomer.
            bool isNewcomer = friends.Count == 0, isOut = waiting.Length == 0 && mPutOut.Any(put => put.Who == who);
            return isNewcomer || isOut ? null : "nobody is refused whom no host has put out";
        }
        // The first player to return from the results has to wait for the others.
        if (waiting.Length == 0 || friends.Any(mAtResults.Contains)) return null;
        if (Of(who) is not { IsAmongStrangers: false } now) return null;
        bool finds = now.There.Any(friend => friend != who && (friends.Contains(friend) || mWith[friend].Room == last));
        return finds ? null : "he finds nobody of " + string.Join(' ', waiting);
    }

    /// <summary>Returns the friends with whom a player was last, if the same is true for them and nobody keeps the player out of their room.</summary>
    IEnumerable<string> Waiting(string who, List<Place> rooms) => mWith[who].Friends.Where(friend =>
        mWith[friend].Friends.Contains(who) && rooms.Find(room => room.Players.Contains(friend)) is { IsDecided: false } room && !MayBeUnwanted(who, room));

    bool IsUnwanted(string who, Place room) => room is { StandsIn: false, Leader: { } leader } && mPutOut.Contains((who, leader));

    /// <summary>Whether a host may have kicked the player. If there is only a stand-in, this may be the host who is away.</summary>
    bool MayBeUnwanted(string who, Place room) => room.StandsIn || room.Leader is null ? mPutOut.Any(put => put.Who == who) : IsUnwanted(who, room);

    void Remember(string who, string what, bool isRefused, List<Place> before)
    {
        Place? was = before.Find(room => room.There.Contains(who));
        if (!isRefused) mAtResults.Remove(who);
        if (who == "Server") mAtResults.Clear();
        if (what is "plays" or "plays on" or "leads out") mPutOut.RemoveWhere(put => put.By == was!.Leader && was.There.Contains(put.Who));
        if (what is "plays" or "plays on") mAtResults.UnionWith(before.Where(room => room == was || room.IsAmongStrangers).SelectMany(room => room.There));
        if (what is "opens")
        {
            mOpeners[Of(who)!.Number] = who;
            mWith[who].Friends.RemoveWhere(friend => before.Exists(room => room.There.Contains(friend)));
        }
        if (what.Split(' ') is ["puts", "out", var friend] && Of(friend) is null)
        {
            mPutOut.Add((friend, who));
            mWith[friend] = (0, []);
            foreach (var (_, friends) in mWith.Values) friends.Remove(friend);
        }
        foreach (Place room in mRooms.Where(room => !room.IsAmongStrangers && room.There.Length > 1))
            foreach (string one in room.There)
            {
                if (mWith[one].Room != room.Number) mWith[one] = (room.Number, []);
                if (room.Players.Contains(one)) mWith[one].Friends.UnionWith(room.Players.Where(other => other != one));
            }
    }

    Place? Of(string who) => mRooms.Find(room => room.There.Contains(who));
}
