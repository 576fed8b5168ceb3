/*
 * Drives a voice chat client through joins and departures, and compares the log of what it really
 * did with an expected text. The nested service enters a channel at once but reports a departure
 * only when a test calls Depart, so a test can make further requests while the departure is still
 * pending. xUnit creates a new instance of the class for each test case, so the log and the
 * channel start empty.
 */
using VelMora.Voice;

namespace Client.Tests;

public class VoiceClientTests
{
    static readonly VoiceCallSetting sOpen = new(enableMic: true, enableSpeaker: true), sMuted = new(enableMic: false, enableSpeaker: true);

    readonly Service mService = new();

    [Fact]
    public void Another_channel_is_joined_only_when_the_last_one_has_been_left()
    {
        Join("lobby");
        // The player is still in the lobby, so this join is held back until Depart reports that
        // the lobby has been left.
        Join("match");
        Assert.Equal("in lobby", mService.Did);
        mService.Depart();
        Assert.Equal("in lobby, out, in match", mService.Did);
    }

    [Theory]
    [InlineData(true, "in lobby, out, in lobby muted")]
    [InlineData(false, "in lobby, out")]
    public void A_player_who_rejoins_while_leaving_is_let_in_again_if_allowed(bool allowRejoin, string expected)
    {
        Join("lobby");
        mService.LeaveChannel(voiceCallSetting: null, allowRejoin);
        // This asks for the same channel while its departure is pending. The log then ends with
        // "muted", so the setting of this later request counts, not that of the first.
        Join("lobby", sMuted);
        mService.Depart();
        Assert.Equal(expected, mService.Did);
    }

    [Fact]
    public void After_leaving_all_channels_the_player_does_not_join_a_pending_one()
    {
        Join("lobby");
        Join("match");
        mService.LeaveAllVoiceChannels(callSetting: null);
        mService.Depart();
        Assert.Equal("in lobby, out", mService.Did);
    }

    [Fact]
    public void Voice_chat_refuses_players_while_disabled_and_reports_each_change_once()
    {
        var reported = new List<bool>();
        mService.OnAudioSDKEnableStatusChanged += reported.Add;
        // Four calls make only two changes: the second true and the second false repeat the
        // current state and report nothing.
        foreach (bool isOn in new[] { true, true, false, false }) mService.CheckAndEnableAudioChat(isOn, "game", "Ann", "Ann", audioSetting: null);
        bool? hasJoined = null;
        mService.JoinVoiceChannel("game", "Ann", "Ann", supportsAudioChat: false, "lobby", sOpen, audioSetting: null, joined => hasJoined = joined);
        // False rather than null shows that the callback was called with a refusal. The empty log
        // shows that JoinChannel wasn't reached.
        Assert.Equal((false, ""), (hasJoined, mService.Did));
        Assert.Equal([true, false], reported);
    }

    void Join(string channel, VoiceCallSetting? setting = null) =>
        mService.JoinVoiceChannel("game", "Ann", "Ann", supportsAudioChat: true, channel, setting ?? sOpen, audioSetting: null, _ => { });

    /// <summary>Joins a channel at once, but leaves it only when the test calls <see cref="Depart"/>.</summary>
    sealed class Service : OstraVoiceChatClient
    {
        readonly List<string> mActions = [];
        string mChannel = "";

        public string Did => string.Join(", ", mActions);
        /// <summary>
        /// Login does nothing here, so the client counts as initialized as soon as it has a player
        /// id.
        /// </summary>
        public override bool IsClientInitialized => PlayerId.Length > 0;
        public override string GetChannelId() => mChannel;
        public override void MuteUser(string playerId, bool isOtherMuted) { }
        public override void AdjustVolume(string playerId, int volume) { }

        public void Depart()
        {
            // The channel is cleared and "out" is logged before the base class is told, because
            // that call can already join the next channel. Clearing it afterwards would erase the
            // new one.
            mChannel = "";
            mActions.Add("out");
            TriggerUserLeftCall(channelId: "", PlayerId);
        }

        protected override void Login(string userName) { }

        protected override void JoinChannel(string channelId, VoiceCallSetting joinSetting, Action<bool> callback)
        {
            mChannel = channelId;
            mActions.Add($"in {channelId}{(joinSetting.enableMic ? "" : " muted")}");
            callback(true);
        }
    }
}
