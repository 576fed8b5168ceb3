namespace Server.Tests.Rooms;

/// <summary>Lets five friends do random things, and checks after each that they find the party as they would expect.</summary>
sealed class RandomEvening(string eventId, int seed) : IAsyncDisposable
{
    const int kSteps = 20;
    static readonly string[] sFriends = ["Ann", "Bob", "Cat", "Dan", "Eve"];

    readonly Random mChance = new(seed);
    readonly Evening mEvening = new(eventId);
    readonly List<string> mStory = [];

    /// <summary>For each player, the private room in which they were last with others (0 if none), and the friends whom they expect to find again.</summary>
    readonly Dictionary<string, (int Room, HashSet<string> Friends)> mWith = sFriends.ToDictionary(name => name, _ => (0, new HashSet<string>()));

    /// <summary>Who has opened each room, by its number.</summary>
    readonly Dictionary<int, string> mOpeners = [];

    /// <summary>Players who were kicked, and the host who did it.</summary>
    readonly HashSet<(string Who, string By)> mKicks = [];

    /// <summary>Players who are still at the results.</summary>
    readonly HashSet<string> mAtResults = [];
    List<RoomView> mRooms = [];

    public override string ToString() => string.Join(", ", mStory);

    public ValueTask DisposeAsync() => mEvening.DisposeAsync();

    /// <summary>Plays the evening. Returns the first thing that wasn't as expected, or null.</summary>
    public async Task<string?> Play()
    {
        for (int step = 0; step < kSteps; step++)
        {
            // Now and then the server is restarted instead.
            string who = mChance.Next(40) == 0 ? "Server" : sFriends[mChance.Next(sFriends.Length)];
            string[] can = who == "Server" ? ["starts"] : [.. Can(who)];
            string what = can[mChance.Next(can.Length)];
            mStory.Add($"{who} {what}");
            string outcome = await Do(who, what.Split(' '));
            mStory[^1] += " > " + outcome;
            // Only error codes such as GAME_FULL contain an underscore.
            bool isRefused = outcome.Contains('_');
            List<RoomView> before = mRooms;
            mRooms = await mEvening.Look();
            string? fault = Judge(who, what.Split(' '), isRefused, before);
            if (fault is not null)
            {
                mStory.Add(fault);
                return fault;
            }
            Remember(who, what, isRefused, before);
        }
        return null;
    }

    /// <summary>Lets a player do something, and returns the outcome. If the player is called with a banner, the caller first invites them.</summary>
    async Task<string> Do(string who, string[] what)
    {
        if (what is not ["is", "called", "to", _, "by", var caller, .., var how]) return await mEvening.Do([who, .. what]);
        if (how == "banner")
        {
            await mEvening.Do([caller, "invites", who]);
            // Whoever has kicked a player and invites them again has forgiven them.
            mKicks.Remove((who, caller));
        }
        return await mEvening.Do([who, .. what[..4]]); // only "is called to NUMBER"
    }

    /// <summary>Returns what a player can do next. Some things come several times, which makes them more likely.</summary>
    IEnumerable<string> Can(string who)
    {
        RoomView? at = Of(who);
        bool isApart = at is null || mAtResults.Contains(who);
        if (isApart)
        {
            yield return "opens";
            if (mWith[who].Room > 0)
                for (int i = 0; i < 3; i++) yield return "returns";
            foreach (RoomView room in mRooms.Where(room => !room.IsPublic && room != at))
                foreach (string caller in room.Players)
                    foreach (string how in new[] { "code", "banner" }) yield return $"is called to {room.Number} by {caller} with a {how}";
            if (at is not null) yield return "leaves";
            yield break;
        }
        yield return "leaves";
        yield return "loses his line";
        if (at!.IsPublic)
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

    /// <summary>Returns the rule that the last step has broken, or null.</summary>
    /// <param name="before">The rooms before that step.</param>
    string? Judge(string who, string[] what, bool isRefused, List<RoomView> before)
    {
        if (mRooms.Exists(IsTakenFromOpener)) return "whoever has opened a room leads it";
        RoomView? now = Of(who);
        RoomView? was = before.Find(room => room.There.Contains(who));
        switch (what)
        {
            case ["opens"]:
                bool isLeader = now is { StandsIn: false } && now.Leader == who;
                return isLeader ? null : "whoever opens a room leads it";
            case ["is", "called", "to", _, "by", var caller, ..]:
                RoomView called = before.Find(room => room.There.Contains(caller))!;
                return JudgeCall(who, isRefused, called, caller);
            case ["returns"] when was is null:
                return JudgeReturn(who, isRefused, before);
            case ["puts", "out", var friend]:
                bool wasPutOut = Of(friend) != now;
                return was!.StandsIn && wasPutOut ? "who stands in puts nobody out" : null;
            case ["leads", "out"]:
                bool areTogether = now is { IsPublic: true } && was!.There.All(now.There.Contains);
                return areTogether ? null : "among strangers all stay together";
            default:
                return null;
        }
    }

    /// <summary>Whether somebody else leads a room although the player who has opened it is there.</summary>
    bool IsTakenFromOpener(RoomView room)
    {
        if (!mOpeners.TryGetValue(room.Number, out string? opener) || room.Leader == opener) return false;
        // Players at the results aren't back yet. If the opener was always alone in the room, the server may have forgotten who opened it.
        return room.Players.Contains(opener) && !mAtResults.Contains(opener) && mWith[opener].Friends.Count > 0;
    }

    string? JudgeCall(string who, bool isRefused, RoomView called, string caller)
    {
        if (isRefused) return MayBeUnwanted(who, called) ? null : "nobody is refused whom no host has put out";
        if (IsUnwanted(who, called)) return "whom a host has put out stays out";
        return Of(who)?.There.Contains(caller) == true ? null : "whoever is called comes to the friend who called him";
    }

    string? JudgeReturn(string who, bool isRefused, List<RoomView> before)
    {
        var (last, friends) = mWith[who];
        // Leaves out friends whose match has been decided in the meantime.
        string[] waiting = [.. Waiting(who, before).Intersect(Waiting(who, mRooms))];
        if (isRefused)
        {
            // A player who has only watched in a locked room counts as a newcomer.
            bool isNewcomer = friends.Count == 0;
            bool wasKicked = mKicks.Any(kick => kick.Who == who);
            // Friends in rooms that may refuse the player because of a kick don't count as waiting. So if a friend waits, their room must let the player in.
            bool mustBeLetIn = waiting.Length > 0;
            bool mayBeRefused = isNewcomer || (wasKicked && !mustBeLetIn);
            return mayBeRefused ? null : "nobody is refused whom no host has put out";
        }
        // If no friend is waiting, or some are still at the results, the player may have to wait for them. Finding nobody is no fault then.
        if (waiting.Length == 0 || friends.Any(mAtResults.Contains)) return null;
        RoomView? now = Of(who);
        // A public match in which the player still has a seat comes before the friends, who needn't be there.
        if (now is null || now.IsPublic) return null;
        IEnumerable<string> others = now.There.Where(other => other != who);
        bool finds = others.Any(other => friends.Contains(other) || mWith[other].Room == last);
        return finds ? null : "he finds nobody of " + string.Join(' ', waiting);
    }

    /// <summary>Returns the friends from the player's last party who are in a room that the player may enter.</summary>
    IEnumerable<string> Waiting(string who, List<RoomView> rooms)
    {
        return mWith[who].Friends.Where(IsWaiting);

        bool IsWaiting(string friend)
        {
            bool wasWithPlayer = mWith[friend].Friends.Contains(who);
            RoomView? room = rooms.Find(room => room.Players.Contains(friend));
            return wasWithPlayer && room is { IsDecided: false } && !MayBeUnwanted(who, room);
        }
    }

    /// <summary>Whether a room's leader is there and has kicked the player.</summary>
    bool IsUnwanted(string who, RoomView room) => room is { StandsIn: false, Leader: { } leader } && mKicks.Contains((who, leader));

    /// <summary>Whether the leader of a room may have kicked the player. While the leader is away, a kick by anybody counts.</summary>
    bool MayBeUnwanted(string who, RoomView room)
    {
        bool isHostAway = room.StandsIn || room.Leader is null;
        return isHostAway ? mKicks.Any(kick => kick.Who == who) : IsUnwanted(who, room);
    }

    /// <summary>Updates what this class knows about the friends after a step.</summary>
    /// <param name="before">The rooms before that step.</param>
    void Remember(string who, string what, bool isRefused, List<RoomView> before)
    {
        RoomView? was = before.Find(room => room.There.Contains(who));
        // Whatever a player does next, they leave the results.
        if (!isRefused) mAtResults.Remove(who);
        if (who == "Server") mAtResults.Clear();
        bool hasPlayed = what is "plays" or "plays on";
        // A host who plays with somebody again has forgiven them.
        if (hasPlayed || what is "leads out") mKicks.RemoveWhere(kick => kick.By == was!.Leader && was.There.Contains(kick.Who));
        if (hasPlayed)
        {
            // The match is played until no room is playing any more, so the matches of public rooms have ended, too.
            IEnumerable<RoomView> decided = before.Where(room => room == was || room.IsPublic);
            mAtResults.UnionWith(decided.SelectMany(room => room.There));
        }
        if (what is "opens")
        {
            mOpeners[Of(who)!.Number] = who;
            // Whoever opens a room no longer expects friends who are in another one.
            mWith[who].Friends.RemoveWhere(friend => before.Exists(room => room.There.Contains(friend)));
        }
        if (what.Split(' ') is ["puts", "out", var friend] && Of(friend) is null)
        {
            mKicks.Add((friend, who));
            mWith[friend] = (0, []);
            foreach (var (_, friends) in mWith.Values) friends.Remove(friend);
        }
        foreach (RoomView room in mRooms.Where(room => !room.IsPublic && room.There.Length > 1))
            foreach (string one in room.There)
            {
                if (mWith[one].Room != room.Number) mWith[one] = (room.Number, []);
                if (room.Players.Contains(one)) mWith[one].Friends.UnionWith(room.Players.Where(other => other != one));
            }
    }

    /// <summary>Returns the room in which a player is.</summary>
    RoomView? Of(string who) => mRooms.Find(room => room.There.Contains(who));
}
