using Client;
using Protocol.Rooms;
using Tarsel.Core;

namespace QZ.VoiceChat;

/// <summary>Decides whether the player can join the voice chat, talk and listen, by room, match and remote settings.</summary>
public static class VoiceChatRules
{
    static GameSettingsConfig Remote => GameSettingsManager.ConfigDetails;
    static GameManager Game => GameManager.GetInstance();
    static VoiceChatSettingsConfigManager Settings => VoiceChatSettingsConfigManager.GetInstance();

    extension(VoiceChatManager voice)
    {
        public bool IsAlive => Game.GameData.GetCurrentGamePlayer()?.IsAlive ?? true;
        public bool IsSpectator => Game.GameData.GetCurrentGamePlayer()?.IsSpectator ?? false;
        public VoiceChatSettingsConfig? SettingsConfig => voice.GetVoiceChatAudioDetails().voiceChatSettingConfig;
        public bool CanJoinVoiceChat => voice.CheckIfCanJoinVoiceChat(Game.IsPublic());

        public bool CheckIfCanJoinVoiceChat(bool isRoomPublic)
        {
            if (!Remote.EnableAudioChat || !Game.HasRoom()) return false;
            if ((VoiceChatSettingType)Game.GetVoiceChat() is VoiceChatSettingType.None or VoiceChatSettingType.Off) return false;
            if (voice.IsSpectator && !Settings.CanSpectatorsJoinVoiceChat) return false;
            return !isRoomPublic || Remote.AllowVoiceChatInPublicRoom;
        }

        public bool CanJoinOrLeaveVoiceChatBasedOnPlayerCount => Remote.JoinVoiceChatOnPlayerCount;

        /// <summary>
        /// True if the room has enough players for a voice chat. Bots don't count. Always false if <see cref="GameSettingsConfig.JoinVoiceChatOnPlayerCount"/>
        /// is off.
        /// </summary>
        public bool HasEnoughPlayersForVoiceChat
        {
            get
            {
                if (!voice.CanJoinOrLeaveVoiceChatBasedOnPlayerCount) return false;
                bool isRoomPublic = voice.GetVoiceChatChannelDetails().isRoomPublic;
                return Game.NumberPlayersJoined() >= Settings.GetMinPlayerCountForVoiceChat(isRoomPublic);
            }
        }

        public bool CheckIfCanTalk(bool isAlive, bool isSpectator) =>
            voice.SettingsConfig?.MayTalk(voice.GetGameState(), isAlive, isSpectator) ?? false;

        public bool CheckIfCanListen(bool isAlive) => voice.SettingsConfig?.MayListen(voice.GetGameState(), isAlive) ?? false;

        /// <summary>Whether the current state of the match turns on a microphone or speaker that was muted in an earlier room.</summary>
        public bool CheckIfCanForceUnmute(bool isMic, bool isAlive) =>
            voice.SettingsConfig?.GetVoiceGameStateConfig(voice.GetGameState())?.ForcesUnmute(isMic, isAlive) ?? false;

        /// <summary>Whether the room's voice settings let the player be connected now.</summary>
        public bool CanConnectToAudioChannel() => voice.SettingsConfig?.ConnectionType switch
        {
            VoiceChannelConnectionType.AlwaysOn => true,
            // Despite the name, players who may talk but not listen aren't connected.
            VoiceChannelConnectionType.OnlyOnTalkOrListen => voice.CheckIfCanListen(voice.IsAlive),
            _ => false,
        };
    }
}
