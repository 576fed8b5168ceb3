using Protocol.Rooms;

namespace Client;

/// <summary>Whether the figure of a fight or a party may make faces, and for how long he makes one.</summary>
public sealed class EmoteController : Component
{
    const float kStays = 2;

    [Field] PlayerEmoteController m_playerEmote = null!;

    public bool m_canEmote { get; private set; } = true;

    public void SetCanEmote(bool canEmote) => m_canEmote = canEmote;

    public void ShowEmote(string emoteId, Color color)
    {
        if (!m_canEmote || emoteId.Length == 0) m_playerEmote.HideEmote();
        else m_playerEmote.ShowEmote(emoteId, EmotePumbleType.PUMBLE, kStays, color);
    }
}
