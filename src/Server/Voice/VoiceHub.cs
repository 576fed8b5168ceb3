using Protocol;
using Server.Rooms;
using VelMora.Core;

namespace Server.Voice;

/// <summary>The voice chat. The state of the rooms decides who may join which channel, and who may hear whom.</summary>
public sealed class VoiceHub(RoomWorld world)
{
    readonly VoiceChatSettingsConfigManager mRules = world.Content.Config<VoiceChatSettingsConfigManager>(VoiceChatSettingsJSONFields.JSONFileName);
    readonly Dictionary<string, VoiceUser> mUsers = [];

    /// <summary>The players' rooms, by player id. Only valid after <see cref="UpdateRoomOf"/> in the same call.</summary>
    readonly Dictionary<string, Room> mRoomOf = [];

    /// <summary>Used by <see cref="UpdateHearers"/> for one speaker after the other, so that a new list is only created if something has changed.</summary>
    readonly List<Link> mHearers = [];

    /// <summary>Signs a player in to the voice chat. An older connection of theirs is closed.</summary>
    public void Welcome(Visitor visitor)
    {
        var user = new VoiceUser(visitor);
        if (mUsers.Remove(user.Id, out VoiceUser? old))
        {
            Leave(old);
            old.Visitor.Link.Close("Signed in elsewhere");
        }
        mUsers[user.Id] = user;
        visitor.Voice = user;
    }

    public void Gone(Visitor visitor)
    {
        if (UserOf(visitor) is not { } user) return;
        mUsers.Remove(user.Id);
        Leave(user);
        if (mUsers.Count > 0) return;
        // Without users, Step no longer refills these collections, and they would hold on to closed rooms and connections.
        mRoomOf.Clear();
        mHearers.Clear();
    }

    public void Receive(Visitor visitor, string command, KeyValues data, IEnumerable<Room> rooms)
    {
        if (UserOf(visitor) is not { } user) return;
        switch (command)
        {
            case VoiceCommands.JOIN:
                Leave(user);
                user.IsMicMuted = data.GetBool(VoiceCommands.IS_MIC_MUTED);
                UpdateRoomOf(rooms);
                Join(user, data.GetText(VoiceCommands.CHANNEL) ?? "");
                break;
            case VoiceCommands.LEAVE: Leave(user); break;
            case VoiceCommands.MIC:
                user.IsMicMuted = data.GetBool(VoiceCommands.IS_MIC_MUTED);
                // Muting works at once. After unmuting, Step finds the hearers.
                if (user.IsMicMuted) user.Hearers = [];
                SendToOthers(user, VoiceCommands.MIC, Describe(user).PutUtf(VoiceCommands.CHANNEL, user.Channel));
                break;
        }
    }

    /// <summary>
    /// Removes players from channels that they may no longer use, and updates who hears whom, for example after a death, a meeting or a change of teams.
    /// </summary>
    public void Step(IEnumerable<Room> rooms)
    {
        if (mUsers.Count == 0) return;
        UpdateRoomOf(rooms);
        foreach (VoiceUser user in mUsers.Values)
        {
            if (user.Channel.Length == 0 || MayJoin(user, user.Channel)) continue;
            string formerChannel = user.Channel;
            Leave(user);
            Refuse(user, formerChannel);
        }
        UpdateHearers();
    }

    /// <summary>The player of this connection; null if it isn't for the voice chat, or if the player has signed in again since.</summary>
    VoiceUser? UserOf(Visitor visitor) => visitor.Voice is { } user && mUsers.GetValueOrDefault(user.Id) == user ? user : null;

    void UpdateRoomOf(IEnumerable<Room> rooms)
    {
        mRoomOf.Clear();
        foreach (Room room in rooms)
            foreach (Visitor visitor in room.Visitors) mRoomOf[visitor.Account!.Id] = room;
    }

    VoicePlace? PlaceOf(VoiceUser user) => mRoomOf.GetValueOrDefault(user.Id)?.VoicePlaceOf(user.Id);

    bool MayJoin(VoiceUser user, string channel) => PlaceOf(user) is { } place && place.Has(channel) && place.LetsJoin(mRules);

    void Join(VoiceUser user, string channel)
    {
        if (!MayJoin(user, channel))
        {
            Refuse(user, channel);
            return;
        }
        user.Channel = channel;
        user.Visitor.Send(VoiceCommands.JOINED, new KeyValues(capacity: 2).PutUtf(VoiceCommands.CHANNEL, channel)
            .PutObjects(VoiceCommands.PEOPLE, OthersWith(user).Select(Describe)));
        SendToOthers(user, VoiceCommands.PERSON_CAME, Describe(user).PutUtf(VoiceCommands.CHANNEL, channel));
    }

    void Leave(VoiceUser user)
    {
        SendToOthers(user, VoiceCommands.PERSON_LEFT, Describe(user).PutUtf(VoiceCommands.CHANNEL, user.Channel));
        user.Channel = "";
        user.Hearers = [];
    }

    static void Refuse(VoiceUser user, string channel) =>
        user.Visitor.Send(VoiceCommands.REFUSED, new KeyValues(capacity: 1).PutUtf(VoiceCommands.CHANNEL, channel));

    void UpdateHearers()
    {
        foreach (VoiceUser speaker in mUsers.Values)
        {
            FindHearers(speaker);
            if (!mHearers.SequenceEqual(speaker.Hearers)) speaker.Hearers = [.. mHearers];
        }
    }

    /// <summary>Fills <see cref="mHearers"/> with the connections of all who may hear the speaker now.</summary>
    void FindHearers(VoiceUser speaker)
    {
        mHearers.Clear();
        bool canBeHeard = speaker.Channel.Length > 0 && !speaker.IsMicMuted && MayTalk(speaker);
        if (!canBeHeard) return;
        foreach (VoiceUser listener in OthersWith(speaker))
            if (MayListen(listener)) mHearers.Add(listener.Visitor.Link);
    }

    bool MayTalk(VoiceUser user) =>
        PlaceOf(user) is { } place && mRules.GetVoiceChatSettingsConfig(place.Setting)?.MayTalk(place.State, place.IsAlive, place.IsSpectator) == true;

    bool MayListen(VoiceUser user) =>
        PlaceOf(user) is { } place && mRules.GetVoiceChatSettingsConfig(place.Setting)?.MayListen(place.State, place.IsAlive) == true;

    IEnumerable<VoiceUser> OthersWith(VoiceUser user) =>
        user.Channel.Length == 0 ? [] : mUsers.Values.Where(other => other != user && other.Channel == user.Channel);

    void SendToOthers(VoiceUser about, string command, KeyValues data)
    {
        foreach (VoiceUser other in OthersWith(about)) other.Visitor.Send(command, data);
    }

    static KeyValues Describe(VoiceUser user) => new KeyValues(capacity: 4).PutInt(VoiceCommands.NUMBER, user.Visitor.Number)
        .PutUtf(VoiceCommands.PLAYER_ID, user.Id).PutBool(VoiceCommands.IS_MIC_MUTED, user.IsMicMuted);
}
