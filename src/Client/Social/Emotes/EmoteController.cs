using Protocol.Rooms;

namespace Client;

/// <summary>Shows the emotes of a figure in shooter and party modes, unless <see cref="SetCanEmote"/> has switched them off.</summary>
public sealed class EmoteController : Component
{
    const float kEmoteTime = 2;

    [Field] PlayerEmoteController m_playerEmote = null!;

    public bool m_canEmote { get; private set; } = true;

    public void SetCanEmote(bool canEmote) => m_canEmote = canEmote;

    public void ShowEmote(string emoteId, Color color)
    {
        if (!m_canEmote || emoteId.Length == 0) m_playerEmote.HideEmote();
        else m_playerEmote.ShowEmote(emoteId, EmotePumbleType.PUMBLE, kEmoteTime, color);
    }
}
