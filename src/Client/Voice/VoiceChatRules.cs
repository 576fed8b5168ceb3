using Client;
using Protocol.Rooms;
using Tarsel.Core;

namespace QZ.VoiceChat;

/// <summary>What the room, the match and the remote settings let the player do with his voice now.</summary>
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

        public bool CheckIfCanJoinVoiceChat(bool isRoomPublic) =>
            Game.HasRoom() && Game.GetVoiceChat() > (int)VoiceChatSettingType.Off
            && (!voice.IsSpectator || Settings.CanSpectatorsJoinVoiceChat)
            && Remote.EnableAudioChat && (!isRoomPublic || Remote.AllowVoiceChatInPublicRoom);

        public bool CanJoinOrLeaveVoiceChatBasedOnPlayerCount => Remote.JoinVoiceChatOnPlayerCount;

        /// <summary>Alone, or with bots only, there is nobody to talk to.</summary>
        public bool HasEnoughPlayersForVoiceChat =>
            voice.CanJoinOrLeaveVoiceChatBasedOnPlayerCount && Game.NumberPlayersJoined()
                >= Settings.GetMinPlayerCountForVoiceChat(voice.GetVoiceChatChannelDetails().isRoomPublic);

        public bool CheckIfCanTalk(bool isAlive, bool isSpectator) =>
            voice.SettingsConfig?.LetsTalk(voice.GetGameState(), isAlive, isSpectator) ?? false;

        public bool CheckIfCanListen(bool isAlive) => voice.SettingsConfig?.LetsListen(voice.GetGameState(), isAlive) ?? false;

        /// <summary>Some states of a match switch a microphone or a loudspeaker on for the player.</summary>
        public bool CheckIfCanForceUnmute(bool isMic, bool isAlive) =>
            voice.SettingsConfig?.GetVoiceGameStateConfig(voice.GetGameState())?.ForcesUnmute(isMic, isAlive) ?? false;

        /// <summary>Some settings keep the player connected only while he hears something.</summary>
        public bool CanConnectToAudioChannel() => voice.SettingsConfig?.ConnectionType switch
        {
            VoiceChannelConnectionType.AlwaysOn => true,
            VoiceChannelConnectionType.OnlyOnTalkOrListen => voice.CheckIfCanListen(voice.IsAlive),
            _ => false,
        };
    }
}
