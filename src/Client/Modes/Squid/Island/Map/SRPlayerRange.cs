using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>Feels about five times a second what lies within my reach on the island: things to pick up, things to use, and the room.</summary>
public sealed class SRPlayerRange : Component
{
    const float kEvery = 0.2f, maxRadius = 8;

    float fDelay;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnLateFrame()
    {
        fDelay -= Clock.Delta;
        if (fDelay > 0 || Game.GameData.Game is not { GameStatus: GameStatus.IN_ISLAND }) return;
        fDelay = kEvery;
        var middle = Node.WorldPosition + Feet.ToMiddle;
        var room = MapThings.RoomAt(middle);
        SILRoomNameManager.Instance?.UpdateRoomName(room is null ? "" : QZ_UtilityClass.GetRoomNameForSquidInLandmap(room.eRoomId));
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false } me) return;
        SILCollectableManagerScript.Instance?.CollectNear(middle);
        OfferNearest(me, middle, room);
    }

    /// <summary>Only what is in the same room can be used, and one thing at a time.</summary>
    static void OfferNearest(Player me, Vector2 middle, DisplayRoomNameScript? room)
    {
        ActionableObject? nearest = null;
        float best = float.MaxValue;
        foreach (var thing in ActionableObjectManager.gameTaskList)
        {
            float reach = thing.ReachFrom(middle);
            if (!thing.IsFor(me) || reach > maxRadius || !thing.IsIn(room?.eRoomId ?? -1))
            {
                thing.SetMaterial(false);
                continue;
            }
            thing.ActionOnObject(reach);
            if (!thing.IsInReach(reach) || reach >= best) continue;
            (nearest, best) = (thing, reach);
        }
        if (nearest != null) SILTaskButtonManager.Instance?.UseButtonEnable(nearest);
        else SILTaskButtonManager.Instance?.UseButtonDisable();
    }
}
