using Protocol;

namespace Server.Rooms.Classic;

/// <summary>The rules of one match in a classic room: a class for each mode, entered in <see cref="RoomWorld.ClassicMatches"/>.</summary>
public abstract class ClassicMatch(ClassicRoom room)
{
    protected ClassicRoom Room { get; } = room;

    /// <summary>The scenes load; the match tells its own statuses from here on.</summary>
    public abstract void Begin();

    public abstract void Step();

    /// <summary>A command that the room itself does not know; false when the match does not either.</summary>
    public abstract bool Receive(ClassicSeat sender, string command, KeyValues data);

    public abstract void Left(ClassicSeat seat);

    /// <summary>Adds what a newcomer must know of the running match.</summary>
    public abstract void Describe(KeyValues game);

    /// <summary>Adds what a newcomer must know of a player in it.</summary>
    public abstract void Describe(ClassicSeat seat, KeyValues player);
}
