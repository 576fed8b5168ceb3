using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Checks several times a second in which room of the island the local player is. Collects the items in reach, and offers the nearest object on the use button.
/// </summary>
public sealed class SRPlayerRange : Component
{
    const float kCheckInterval = 0.2f, maxRadius = 8;
    const int kNoRoom = -1;

    float fDelay;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnLateFrame()
    {
        fDelay -= Clock.Delta;
        if (fDelay > 0 || Game.GameData.Game is not { GameStatus: GameStatus.IN_ISLAND }) return;
        fDelay = kCheckInterval;
        var middle = Node.WorldPosition + Feet.ToMiddle;
        var room = MapThings.RoomAt(middle);
        string roomName = room is null ? "" : QZ_UtilityClass.GetRoomNameForSquidInLandmap(room.eRoomId);
        SILRoomNameManager.Instance?.UpdateRoomName(roomName);
        if (Game.GameData.GetMyPlayer() is not { IsSpectator: false } me) return;
        SILCollectableManagerScript.Instance?.CollectNear(middle);
        OfferNearest(me, middle, room);
    }

    /// <summary>Offers the nearest object in the same room on the use button. Lets objects glow when the player comes near.</summary>
    static void OfferNearest(Player me, Vector2 middle, DisplayRoomNameScript? room)
    {
        ActionableObject? nearest = null;
        float nearestDistance = float.MaxValue;
        foreach (var thing in ActionableObjectManager.gameTaskList)
        {
            float distance = thing.ReachFrom(middle);
            bool isOfUse = thing.IsFor(me) && distance <= maxRadius && thing.IsIn(room?.eRoomId ?? kNoRoom);
            if (!isOfUse)
            {
                thing.SetMaterial(isOn: false);
                continue;
            }
            // Only adjusts the glow to the distance.
            thing.ActionOnObject(distance);
            if (!thing.IsInReach(distance) || distance >= nearestDistance) continue;
            nearest = thing;
            nearestDistance = distance;
        }
        if (nearest != null) SILTaskButtonManager.Instance?.UseButtonEnable(nearest);
        else SILTaskButtonManager.Instance?.UseButtonDisable();
    }
}
