using QZ_MiniTasks;

namespace Client;

/// <summary>One more pod of the same kind: to be bought, or hatched if the player has it.</summary>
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
        mOffer.Take("Pod_Hatching", isThere =>
        {
            if (isThere && this.IsAlive()) mHatch?.Invoke([mOffer.Pod]);
        });
    };

    /// <param name="hatch">Called with the pod that is the player's by then.</param>
    public void Init(PodData podData, Action<List<PodData>> hatch)
    {
        (mOffer, mHatch) = (PodOffer.Of(podData), hatch);
        Node.Active = mOffer.Way is PodWay.Hatch or PodWay.Price;
        if (!Node.Active) return;
        mOffer.Show(m_buyButton);
        // the line above the button says it
        m_buyButton.Caption = "";
        // the main button leads on, this one spends
        m_buyButton.Style = "secondary";
        m_rarityAnime_Icon.Sprite = podData.BreedIcon;
        Node.Scale = Vector2.Zero;
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }
}
