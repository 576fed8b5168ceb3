using QZ_MiniTasks;

namespace Client;

/// <summary>The card of a mode or an event in a lobby.</summary>
public class QZLobbyModeSelectorCard : CardWithIQLockingView
{
    [Field] Node m_lodingHolder = null!;
    [Field] bool shouldShowLowResPlaceHolder = true;

    public override void InitializeCard(CardViewArgs card)
    {
        base.InitializeCard(card);
        DownLoadGameIconImage(card.icon, card.iconUrl);
    }

    protected override void OnToggleValueChanged(bool isOn)
    {
        if (isOn) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ItemSelectClip);
        base.OnToggleValueChanged(isOn);
    }

    void DownLoadGameIconImage(Sprite? icon, string? url)
    {
        bool isDownloading = !string.IsNullOrEmpty(url);
        m_lodingHolder.Active = isDownloading;
        bool showsIcon = !isDownloading || shouldShowLowResPlaceHolder;
        SetGameModeIcon(showsIcon ? icon : null);
        // Called even without a URL, so that the result of an earlier download for this card is no longer shown.
        IconManager.Instance.DownloadAndSetIconSprite(url, mGameIcon, isLoaded =>
        {
            if (!isLoaded || !this.IsAlive()) return;
            m_lodingHolder.Active = false;
            // The image has the new sprite already, but may still be hidden, and must be fitted into the card.
            SetGameModeIcon(mGameIcon.Sprite);
        });
    }
}
