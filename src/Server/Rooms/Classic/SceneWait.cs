namespace Server.Rooms.Classic;

/// <summary>
/// Delays a match or a round until all clients have opened its scene. Players who are away don't count, and slow clients get only limited time.
/// </summary>
/// <param name="timeout">Seconds to wait while no client has opened the scene.</param>
sealed class SceneWait(ClassicRoom room, double timeout)
{
    /// <summary>Greatest number of seconds that players whose scene is open wait for the others.</summary>
    const double kMaxWaitForOthers = 10;

    /// <summary>Players whose client has opened the scene.</summary>
    readonly HashSet<ClassicSeat> mOpen = [];
    DateTimeOffset mUntil = After(room.World, timeout);

    /// <summary>
    /// Lets the match or round wait for one more step, and counts that step for slow clients. Must be called once in each step of the room. Returns false
    /// if the wait is over.
    /// </summary>
    public bool WaitOneStep()
    {
        if (room.World.Now >= mUntil) return false;
        IEnumerable<ClassicSeat> present = room.Players.Where(s => !s.IsBot && !s.IsAway);
        return room.World.SlowClients.WaitOneStep(present.Select(s => (s.Household, IsOpen: mOpen.Contains(s))));
    }

    public void Opened(ClassicSeat seat)
    {
        DateTimeOffset soon = After(room.World, kMaxWaitForOthers);
        if (mOpen.Count == 0 && soon < mUntil) mUntil = soon;
        mOpen.Add(seat);
    }

    /// <summary>The room's time after some real seconds. Clients load in real time, however fast the room's clock runs.</summary>
    static DateTimeOffset After(RoomWorld world, double seconds) => world.Now + TimeSpan.FromSeconds(seconds * world.Clock.Speed);
}
