namespace Client;

/// <summary>Tells for a button which way of sharing it stands for.</summary>
public sealed class ShareButtonView : Component
{
    [Field] SocialMediaShareSource m_shareSource;

    public SocialMediaShareSource GetSocialMediaShareSource() => m_shareSource;
}
