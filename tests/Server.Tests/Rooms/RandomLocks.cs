namespace Server.Tests.Rooms;

/// <summary>
/// Lets three friends come and go at random while Ann stays in her private room, which she locks and unlocks, and checks after each step who plays.
/// </summary>
sealed class RandomLocks(string eventId, int seed) : IAsyncDisposable
{
    const int kSteps = 40;

    /// <summary>Number of random steps in a match. Then the test plays the match to its end, since it would otherwise end between two steps.</summary>
    const int kStepsInMatch = 5;
    static readonly string[] sFriends = ["Bob", "Cat", "Dan"];

    readonly Random mChance = new(seed);
    readonly Evening mEvening = new(eventId);
    readonly List<string> mStory = [];

    /// <summary>Connected players who should have a seat now.</summary>
    readonly HashSet<string> mPlayers = ["Ann"];

    /// <summary>Friends who are in the room without playing.</summary>
    readonly HashSet<string> mSpectators = [];

    /// <summary>Everybody who has played here or had a seat in the lobby.</summary>
    readonly HashSet<string> mHaveSat = [];
    readonly HashSet<string> mInvited = [];

    /// <summary>Friends whom the lock would let play, but who came after the match had begun. They play in the next one.</summary>
    readonly HashSet<string> mLate = [];

    /// <summary>Players who have lost the connection, and whose seat is kept.</summary>
    readonly HashSet<string> mCutOff = [];
    bool mIsLocked;
    bool mIsPlaying;
    int mMatchSteps;
    bool mIsClassic = eventId == "QVHIDE";

    public override string ToString() => string.Join(", ", mStory);

    public ValueTask DisposeAsync() => mEvening.DisposeAsync();

    /// <summary>Plays the random steps. Returns the first difference between who plays and who should play; null if there is none.</summary>
    public async Task<string?> Play()
    {
        await Do("Ann opens");
        for (int step = 0; step < kSteps; step++)
        {
            mMatchSteps = mIsPlaying ? mMatchSteps + 1 : 0;
            string[] possible = mMatchSteps > kStepsInMatch ? ["Ann plays on"] : [.. PossibleSteps()];
            string what = possible[mChance.Next(possible.Length)];
            await Do(what);
            Expect(what.Split(' '));
            mHaveSat.UnionWith(mPlayers);
            string[] playing = (await mEvening.Look()).Find(room => room.There.Contains("Ann"))?.Players ?? [];
            if (!mPlayers.SetEquals(playing)) return $"{string.Join(' ', playing)} play, not {string.Join(' ', mPlayers)}";
        }
        return null;
    }

    async Task Do(string what)
    {
        mStory.Add(what);
        // This step plays the match to its end. Before that, all players ask for another match, so that the room stays as it is.
        if (what == "Ann plays on")
            foreach (string player in mPlayers) await mEvening.Do([player, "returns"]);
        await mEvening.Do(what.Split(' '));
    }

    /// <summary>Whether a friend who comes now should get a seat.</summary>
    bool MayPlay(string friend) => !mIsLocked || mHaveSat.Contains(friend) || mInvited.Contains(friend);

    /// <summary>Returns what can happen next.</summary>
    IEnumerable<string> PossibleSteps()
    {
        foreach (string friend in sFriends)
        {
            bool plays = mPlayers.Contains(friend), watches = mSpectators.Contains(friend);
            if (plays || watches)
            {
                yield return $"{friend} leaves";
                yield return $"{friend} loses his line";
            }
            else yield return $"{friend} comes to 1"; // the number of Ann's room
            if (mChance.Next(4) == 0) yield return $"Ann invites {friend}";
            if (!watches || mIsPlaying) continue;
            yield return $"{friend} takes a place";
            if (mChance.Next(4) == 0) yield return $"Ann asks in {friend}";
        }
        if (mIsPlaying)
        {
            yield return "Ann plays on";
            yield break;
        }
        yield return mIsLocked ? "Ann unlocks" : "Ann locks";
        yield return "Ann begins";
        if (!mIsClassic) yield return "Ann chooses QVHIDE";
    }

    /// <summary>Updates who is expected to play and to watch after a step.</summary>
    void Expect(string[] what)
    {
        switch (what)
        {
            case [var friend, "comes", ..]:
                bool hadSeat = mCutOff.Remove(friend);
                if (hadSeat) mPlayers.Add(friend);
                else if (!MayPlay(friend)) mSpectators.Add(friend);
                else if (!mIsPlaying) mPlayers.Add(friend);
                else
                {
                    mSpectators.Add(friend);
                    mLate.Add(friend);
                }
                break;
            case [var friend, "leaves" or "loses", ..]:
                // The lobby of a classic room keeps no seats.
                bool isSeatKept = what[1] == "loses" && (mIsPlaying || !mIsClassic);
                bool hasPlayed = mPlayers.Remove(friend);
                if (hasPlayed && isSeatKept) mCutOff.Add(friend);
                mSpectators.Remove(friend);
                mLate.Remove(friend);
                break;
            case [var friend, "takes", ..]:
                if (MayPlay(friend)) Seat(friend);
                break;
            case ["Ann", "asks", "in", var friend]: Seat(friend); break;
            case ["Ann", "invites", var friend]: mInvited.Add(friend); break;
            case ["Ann", "locks"]: mIsLocked = true; break;
            case ["Ann", "unlocks"]: mIsLocked = false; break;
            case ["Ann", "begins"]: mIsPlaying = true; break;
            case ["Ann", "plays", "on"]:
                mIsPlaying = false;
                foreach (string friend in mLate) Seat(friend);
                mLate.Clear();
                mCutOff.Clear();
                break;
            case ["Ann", "chooses", ..]:
                // The party moves to a new room. Everybody who may play gets a seat there, but none is kept for players without a connection.
                mIsClassic = true;
                mCutOff.Clear();
                foreach (string friend in mSpectators.Where(MayPlay).ToList()) Seat(friend);
                break;
        }
    }

    void Seat(string friend)
    {
        mSpectators.Remove(friend);
        mPlayers.Add(friend);
    }
}
