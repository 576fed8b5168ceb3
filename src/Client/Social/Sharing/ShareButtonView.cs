namespace Client;

/// <summary>Marks a button with its way of sharing.</summary>
public sealed class ShareButtonView : Component
{
    [Field] SocialMediaShareSource m_shareSource;

    public SocialMediaShareSource GetSocialMediaShareSource() => m_shareSource;
}
