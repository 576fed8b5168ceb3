/*
 * Listens to voice energy events while enabled and passes on those whose player id matches the one
 * from Init. The channel id is ignored.
 */
using QZ.VoiceChat;

namespace Client;

/// <summary>Shows rings around a player's icon while they speak.</summary>
public sealed class VoiceChatPlayerUI : Component
{
    [Field] AnimationRipples m_animationRipples = null!;
    string playerSEId = "";

    protected override void OnEnabled() => VoiceChatManager.GetInstance()?.OnVoiceChannelAudioEnergyChanged += OnEnergyChanged;
    protected override void OnDisabled() => VoiceChatManager.GetInstance()?.OnVoiceChannelAudioEnergyChanged -= OnEnergyChanged;

    public void Init(string playerSEId)
    {
        this.playerSEId = playerSEId;
        Node.Active = true;
    }

    void OnEnergyChanged(string channelId, string playerId, float audioEnergy)
    {
        // Energy of 0 hides the rings at once, so silence needs no separate handling.
        if (playerId == playerSEId) m_animationRipples.ShowRippleAnimation(audioEnergy);
    }
}
