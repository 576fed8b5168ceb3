using Server.Rooms.Classic;

namespace Server.Rooms;

/// <summary>Opens the kind of room that a plan needs.</summary>
static class RoomKinds
{
    public static Room Create(RoomWorld world, RoomLoop loop, RoomPlan plan, string code, int number, bool isPublic)
    {
        if (plan.IsClassic) return new ClassicRoom(world, loop, plan, code, number, isPublic);
        var room = new ActorRoom(world, loop, plan, code, number) { IsPublic = isPublic };
        // The constructor couldn't do this yet, since it doesn't know whether the room is public.
        room.Open();
        return room;
    }
}
