namespace Server.Rooms.Classic;

/// <summary>Holds a match up until everybody's program has opened its scene, but for nobody who is away, and not long for one that is slow.</summary>
/// <param name="patience">Seconds, as long as nobody has it.</param>
sealed class SceneWait(ClassicRoom room, double patience)
{
    /// <summary>So long who has his scene waits for the others. The reveal that follows is all that a slower one misses.</summary>
    const double kForOthers = 10;

    readonly HashSet<ClassicSeat> mOpen = [];
    DateTimeOffset mUntil = After(room.World, patience);

    /// <inheritdoc cref="Stragglers.KeepWaiting"/>
    public bool KeepWaiting() => room.World.Now < mUntil
        && room.World.Stragglers.KeepWaiting(room.Players.Where(s => !s.IsBot && !s.IsAway).Select(s => (s.Place, mOpen.Contains(s))));

    public void Opened(ClassicSeat seat)
    {
        DateTimeOffset soon = After(room.World, kForOthers);
        if (mOpen.Count == 0 && soon < mUntil) mUntil = soon;
        mOpen.Add(seat);
    }

    /// <summary>However fast the room's clock runs, programs load in real time.</summary>
    static DateTimeOffset After(RoomWorld world, double seconds) => world.Now + TimeSpan.FromSeconds(seconds * world.Clock.Speed);
}
