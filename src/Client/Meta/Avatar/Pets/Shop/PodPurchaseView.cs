using QZ_MiniTasks;

namespace Client;

/// <summary>Offers another pod of the same kind: to buy, or to hatch if the player has one.</summary>
public sealed class PodPurchaseView : Component
{
    const float kPopTime = 0.3f;

    [Field] Button m_buyButton = null!;
    [Field] Image m_rarityAnime_Icon = null!;

    PodOffer mOffer;
    Action<List<PodData>>? mHatch;

    protected override void OnCreated() => m_buyButton.Tapped += () =>
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        mOffer.Take("Pod_Hatching", hasPod =>
        {
            if (hasPod && this.IsAlive()) mHatch?.Invoke([mOffer.Pod]);
        });
    };

    /// <param name="hatch">Called when the player has chosen to hatch the pod and, if necessary, bought it.</param>
    public void Init(PodData podData, Action<List<PodData>> hatch)
    {
        mOffer = PodOffer.Of(podData);
        mHatch = hatch;
        Node.Active = mOffer.Kind is PodOfferKind.Hatch or PodOfferKind.Price;
        if (!Node.Active) return;
        mOffer.Show(m_buyButton);
        // The text above the button says what it does.
        m_buyButton.Caption = "";
        // The main style is left to the button that continues without this pod.
        m_buyButton.Style = "secondary";
        m_rarityAnime_Icon.Sprite = podData.BreedIcon;
        Node.Scale = Vector2.Zero;
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
