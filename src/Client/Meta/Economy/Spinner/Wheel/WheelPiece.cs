using Api;
using Client;
using Rarity = Client.Rarity;

namespace QZ_UIScreens;

/// <summary>A slice of a prize wheel; it turns about its tip.</summary>
public sealed class WheelPiece : Component
{
    /// <summary>For as many pieces the slice is drawn.</summary>
    const int kDrawnFor = 10;
    const float kZoom = 1.15f, kZoomTime = 0.25f, kItem = 0.78f;

    [Field] Image imgBg = null!;
    [Field] Node imgBgGlow = null!;
    [Field] Image imgItem = null!;
    [Field] Label textItemAmount = null!;

    internal void Place(int index, int count)
    {
        Node.Angle = -360f / count * index;
        imgBg.Node.Scale = new(MathF.Tan(MathF.PI / count) / MathF.Tan(MathF.PI / kDrawnFor), 1);
        imgItem.Node.Scale = textItemAmount.Node.Scale = new(MathF.Min(1, (float)kDrawnFor / count));
    }

    /// <param name="rarity">Gives the slice its colour; "free" is as plain as "common".</param>
    public void SetPiece(Reward reward, string rarity)
    {
        imgItem.Sprite = RewardLook.PictureOf(reward);
        // money comes in heaps, other things fill their picture
        if (!reward.IsCurrencyType()) imgItem.Node.Scale *= kItem;
        textItemAmount.Text = RewardLook.AmountOf(reward);
        SetColorBaseOnRarity(rarity);
    }

    void SetColorBaseOnRarity(string rarity) => imgBg.Color = IconManager.Instance.GetSpinnerRairtyColor(rarity == Rarity.Free ? Rarity.Common : rarity);

    /// <summary>This one was won.</summary>
    public Tween ZoomIn()
    {
        imgBgGlow.Active = true;
        return Node.ScaleTo(kZoom, kZoom, kZoomTime).With(Ease.OutBack);
    }
}
