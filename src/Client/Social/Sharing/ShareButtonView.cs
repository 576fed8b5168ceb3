namespace Client;

/// <summary>Lies on a button and says how that one shares.</summary>
public sealed class ShareButtonView : Component
{
    [Field] SocialMediaShareSource m_shareSource;

    public SocialMediaShareSource GetSocialMediaShareSource() => m_shareSource;
}
