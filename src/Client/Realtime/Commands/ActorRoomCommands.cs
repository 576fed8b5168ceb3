/*
 * Builds the messages that this client sends to the game room, as extension methods that keep no
 * state. Component updates, pings and the notice of leaving go straight to SendToGameRoom, under
 * commands of their own. Actions go through SendActionCommand, which wraps the action type and its
 * data in one ACTION_COMMAND. PutPoint and Area write points and radii, so that these have the
 * same keys and scale in each message that uses them.
 */
using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>Commands to actor-component rooms, for the player or for a bot that this client controls.</summary>
public static class ActorRoomCommands
{
    public static void UpdateComp(this SFSManager sfs, Comp comp) =>
        sfs.SendToGameRoom(AcsContract.COMPUPDATE, StateHelper.CompToSFS(comp));

    public static void UpdateActorComp(this SFSManager sfs, ActorComp comp) =>
        sfs.SendToGameRoom(AcsContract.ACTORCOMPUPDATE, StateHelper.ActorCompToSFS(comp));

    /// <summary>Sends changed positions and directions in a compact form, in which a component is identified by its index.</summary>
    public static void UpdateCompsInline(this SFSManager sfs, List<Comp> comps)
    {
        // If two components share an index, the later one in the list replaces the earlier, and
        // only the later is sent.
        var byIndex = new SortedList<sbyte, Comp>(comps.Count);
        foreach (Comp comp in comps)
        {
            // The compact form identifies a component by its index alone, so one without an index
            // is logged and left out, while the others are still sent.
            if (comp.Index is { } index) byIndex[index] = comp;
            else Log.Write($"Comp has no index {comp.Type}");
        }
        // Nothing is sent if the list is empty or none of its components has an index.
        if (byIndex.Count == 0) return;
        // The highest index comes first, in a byte of its own.
        var buffer = new byte[1 + StateHelper.InlineCompsToByteSize(byIndex)];
        StateHelper.InlineCompsToByte(byIndex, buffer, offset: 0);
        sfs.SendToGameRoom(AcsContract.INLINE_COMPUPDATE, new KeyValues(capacity: 1).PutBytes(StateHelper.MovementsKey, buffer));
    }

    /// <summary>Sends the changed positions and directions of bots, in the same compact form as <see cref="UpdateCompsInline"/>.</summary>
    public static void UpdateActorCompsInline(this SFSManager sfs, InlineDiffState inlineDiffState) =>
        sfs.SendToGameRoom(AcsContract.INLINE_ACTORCOMPUPDATE,
            new KeyValues(capacity: 1).PutBytes(StateHelper.MovementsKey, StateHelper.InlineDiffStateToByte(inlineDiffState)));

    public static void SendLeaveGameMidway(this SFSManager sfs) => sfs.SendToGameRoom(RoomSendCommands.LEAVE_GAME_MIDWAY, new KeyValues());

    public static void SendPingChat(this SFSManager sfs, PingChatItem pingChatItem, Vector2 pos)
    {
        // The capacity of 5 covers the three entries here and the x and y that PutPoint adds.
        KeyValues ping = new KeyValues(capacity: 5)
            .PutUtf(RequestKeys.MESSAGE, pingChatItem.Description)
            .PutUtf(PingMessage.ELEMENT_ID, pingChatItem.Id)
            .PutBool(PingMessage.IS_TIMER_NEEDED, pingChatItem.MarksLocation);
        sfs.SendToGameRoom(AcsContract.PING_MSG_SENDER, PutPoint(ping, pos));
    }

    /// <param name="actorId">Id of the player or bot that acts; null also stands for the player.</param>
    public static void SendActionCommand(this SFSManager sfs, string actionType, KeyValues data, string? actorId)
    {
        KeyValues action = new KeyValues(capacity: 3)
            .PutUtf(RequestKeys.ACTION_TYPE, actionType)
            .PutObject(RequestKeys.ACTION_DATA, data);
        // An empty id is treated like null: the key is left out, and the action counts as the
        // player's own.
        if (!string.IsNullOrEmpty(actorId)) action.PutUtf(RequestKeys.ACTOR_ID, actorId);
        sfs.SendToGameRoom(RoomSendCommands.ACTION_COMMAND, action);
    }

    /// <summary>
    /// No actor id can be passed, so a pick-up always counts as the player's, never as a bot's.
    /// </summary>
    public static void SendPowerUpPickUpAction(this SFSManager sfs, string spawnId) =>
        sfs.SendActionCommand(ActionCommandTypes.EQUIP_POWER_UP, new KeyValues(capacity: 1).PutUtf("psi", spawnId), actorId: null);

    public static void SendPowerUpActivateAction(this SFSManager sfs, string slotId) =>
        sfs.SendActionCommand(ActionCommandTypes.ACTIVATE_POWER_UP, new KeyValues(capacity: 1).PutUtf("si", slotId), actorId: null);

    public static void SendOpenLootBoxAction(this SFSManager sfs, string lootBoxId, Vector2 lootBoxPosition, int lootBoxType, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.OPEN_LOOT_BOX,
            PutPoint(new KeyValues(capacity: 4).PutUtf("id", lootBoxId), lootBoxPosition).PutInt("lbt", lootBoxType), actorId);

    /// <summary>
    /// The point is the input of the throw, not the place where the grenade lands, which
    /// SendThrowGrenadeHitAction reports.
    /// </summary>
    public static void SendThrowGrenadeAction(this SFSManager sfs, Vector2 throwInput, string? aiActorId) =>
        sfs.SendActionCommand(ActionCommandTypes.THROW_GRENADE, PutPoint(new KeyValues(capacity: 2), throwInput), aiActorId);

    /// <summary>
    /// Grenade, molly and tornado hits carry the same data, made by Area; only the action type
    /// tells them apart.
    /// </summary>
    public static void SendThrowGrenadeHitAction(this SFSManager sfs, Vector2 landPoint, float radius, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.GRENADE_HIT, Area(landPoint, radius), actorId);

    public static void SendMollyHitAction(this SFSManager sfs, Vector2 landPoint, float radius, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.MOLLY_HIT, Area(landPoint, radius), actorId);

    public static void SendTornadoHitAction(this SFSManager sfs, Vector2 landPoint, float radius, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.TORNADO_HIT, Area(landPoint, radius), actorId);

    /// <summary>
    /// The id in the data names the player to revive; actorId, sent beside the data, names the one
    /// who revives.
    /// </summary>
    public static void SendRevivePlayerAction(this SFSManager sfs, string downPlayerId, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.REVIVE_PLAYER, new KeyValues(capacity: 1).PutUtf("dp", downPlayerId), actorId);

    public static void SendSwitchWeaponAction(this SFSManager sfs, string weaponId, int slot, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.SWITCH_WEAPON, new KeyValues(capacity: 2).PutUtf("wpid", weaponId).PutInt("ty", slot), actorId);

    /// <summary>Reports that the player has opened the list of heroes. The room then delays the respawn.</summary>
    public static void SendBrowseHeroesAction(this SFSManager sfs) =>
        sfs.SendActionCommand(ActionCommandTypes.BROWSE_HEROES, new KeyValues(), actorId: null);

    /// <summary>
    /// The slot is added to the entries from ToSFS, under the same key "ty" as in
    /// SendSwitchWeaponAction, so ToSFS must not use that key itself.
    /// </summary>
    public static void SendBulletFireAction(this SFSManager sfs, int slot, WeaponAnimation weaponAnimation, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.BULLET_FIRE, weaponAnimation.ToSFS().PutInt("ty", slot), actorId);

    public static void SendBulletHitAction(this SFSManager sfs, BulletHit htData, string? actorId) =>
        sfs.SendActionCommand(ActionCommandTypes.BULLET_HIT, htData.ToSFS(), actorId);

    /// <summary>
    /// The radius goes through the same conversion as the coordinates, so a change of scale must
    /// cover both.
    /// </summary>
    static KeyValues Area(Vector2 point, float radius) => PutPoint(new KeyValues(capacity: 3), point).PutInt("r", Thousandths.From(radius));

    /// <summary>
    /// Adds x and y as whole numbers to the given data, which must not use these keys for anything
    /// else.
    /// </summary>
    static KeyValues PutPoint(KeyValues data, Vector2 point) => data.PutInt("x", Thousandths.From(point.X)).PutInt("y", Thousandths.From(point.Y));
}
