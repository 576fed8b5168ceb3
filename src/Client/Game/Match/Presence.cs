using Protocol.Rooms;
using QZ.VoiceChat;
using Tarsel.Chat;
using Tarsel.Core;
using VelMora;

namespace Client;

/// <summary>Describes the player's room to friends, as online status, and to the voice chat.</summary>
public static class Presence
{
    extension(GameManager game)
    {
        public byte GetVoiceChat() => (byte)game.GameData.CurrentVoiceChatSettingType;
        public VoiceChannelType GetDefaultVoiceChannelType() => game.GameData.DefaultVoiceChannel;

        public List<VoiceChannelType> GetChannelTypesSupported()
        {
            var offered = game.GameData.Game?.VoiceChannels
                ?? game.GameData.State.GeneralSettings()?.VoiceChannels.ConvertAll(channel => (VoiceChannelType)channel);
            return game.InGame && offered is { Count: > 0 } ? offered : [VoiceChannelType.ALL];
        }

        public VoiceChatChannelDetails GetVoiceChannelDetails(VoiceChannelType channelType) =>
            new(VLSDKManager.PlayerId, game.GameData.GetRoomCode(), TagOf(game.GameData.GetCurrentGamePlayer(), channelType), channelType, game.IsPublic());

        public void InitVoiceChat(bool raiseEvent, VoiceChannelType channelType = VoiceChannelType.ALL)
        {
            VoiceChatManager.GetInstance()?.SetupVoiceChat(game.GetVoiceChannelDetails(channelType), shouldUmuteAudioButtons: false, raiseEvent);
            Tarsel.Analytics.QZGameAnalyticsDataHandler.SetCurrentVoiceChannelSetting(channelType.ToString());
        }

        /// <summary>The players in the selected voice channel; null without a channel or a room.</summary>
        public List<IPlayer>? GetPlayersInVoiceChannel()
        {
            var everybody = game.GameData.GetAllGamePlayersInclGameEnd();
            var channel = VoiceChatManager.GetInstance()?.SelectedVoiceChannelType ?? VoiceChannelType.ALL;
            if (channel == VoiceChannelType.ALL) return everybody;
            if (channel == VoiceChannelType.NONE || game.GameData.GetCurrentGamePlayer() is not { } me) return null;
            return everybody?.FindAll(player => TagOf(player, channel) == TagOf(me, channel));
        }

        /// <summary>Shows friends that the player is in a lobby, and whether it is full or locked. Also updates open invitations.</summary>
        public void SetLobbyStateOnChat()
        {
            // The online status is updated once the room is a usual lobby again.
            if (game.GameData.Game?.GameStatus == GameStatus.REPLAY_LOBBY) return;
            bool isBusy = game.GameData.IsFull() || StreamerModeManager.Instance.LockLobby;
            game.ShowRoomAs(isBusy ? OnlineStatus.LobbyBusy : OnlineStatus.Lobby);
            QZ.UI.RoomInvitation.RenewInvitations(game.GetMatchRequestDeeplinkData());
        }

        /// <summary>The data that a friend needs to join the room.</summary>
        public VLDeeplinkData GetMatchRequestDeeplinkData() => VLRequestManager.GetMatchRequestDeeplinkData(
            game.GameData.GetRoomCode(), QZRegionServerManager.Instance?.CurrentGameRegionId ?? 0, new Dictionary<string, object?>
            {
                ["mode"] = (int)game.Mode,
                ["map"] = (int)game.Map,
                ["canPlay"] = !game.GameData.GetLockRoom(),
                ["isSpectator"] = game.GameData.GetCurrentGamePlayer()?.IsSpectator ?? false,
                ["eventId"] = game.GameData.EventId,
            });

        /// <summary>
        /// Called when a scene has opened. Updates online status, recent players and last party. Lobbies of actor-component rooms set the status themselves.
        /// </summary>
        internal void ShowPresenceIn(string scene)
        {
            if (scene == QZ_UI_Screen_Strings.kMainMenuSceneName)
            {
                game.gameState = SubState.None;
                ChatManager.Instance?.SetOnlineStatus(OnlineStatus.Online, statusText: "", saveState: true);
                LastParty.NoteLeftRoom();
            }
            else if (!QZ_UtilityClass.IsLobbyScene(scene))
            {
                game.ShowRoomAs(OnlineStatus.InGame);
                RecentPlayers.Remember(game.GameData.GetAllGamePlayersInclGameEnd());
                LastParty.TellLateSpectator().Forget();
            }
            else if (game.GameData.Game?.Code is { Length: > 0 })
            {
                game.gameState = SubState.Lobby;
                game.SetLobbyStateOnChat();
            }
            if (scene != QZ_UI_Screen_Strings.kMainMenuSceneName) LastParty.Remember();
        }

        void ShowRoomAs(OnlineStatus status) =>
            ChatManager.Instance?.SetOnlineStatus(status, VLDeeplinkData.ToJSONString(game.GetMatchRequestDeeplinkData()), saveState: true);
    }

    /// <summary>The tag that all players in the same squad or team channel share. The channel for all players ignores it.</summary>
    static string TagOf(IPlayer? player, VoiceChannelType channel)
    {
        string? tag = channel == VoiceChannelType.SQUAD ? player?.SquadVoiceTag : player?.TeamVoiceTag;
        return tag ?? "";
    }
}
