using Api;
using Client;
using Rarity = Client.Rarity;

namespace QZ_UIScreens;

/// <summary>A slice of a prize wheel.</summary>
public sealed class WheelPiece : Component
{
    /// <summary>Number of pieces with which the slice's image fits the wheel without being scaled.</summary>
    const int kDrawnCount = 10;
    const float kZoomScale = 1.15f, kZoomTime = 0.25f, kItemScale = 0.78f;

    [Field] Image imgBg = null!;
    [Field] Node imgBgGlow = null!;
    [Field] Image imgItem = null!;
    [Field] Label textItemAmount = null!;

    internal void Place(int index, int count)
    {
        Node.Angle = -360f / count * index;
        // The width of a slice grows with the tangent of half its angle, which is π / count.
        float widthScale = MathF.Tan(MathF.PI / count) / MathF.Tan(MathF.PI / kDrawnCount);
        imgBg.Node.Scale = new(widthScale, 1);
        float contentScale = MathF.Min(1, (float)kDrawnCount / count);
        textItemAmount.Node.Scale = new(contentScale);
        imgItem.Node.Scale = new(contentScale);
    }

    /// <summary>Shows a reward. Called once, after <see cref="Place"/> has set the size of its image.</summary>
    /// <param name="rarity">Determines the colour of the slice. "free" looks like "common".</param>
    public void SetPiece(Reward reward, string rarity)
    {
        imgItem.Sprite = RewardLook.PictureOf(reward);
        // Images of currencies leave a margin, other images fill their frame and are made smaller.
        if (!reward.IsCurrencyType()) imgItem.Node.Scale *= kItemScale;
        textItemAmount.Text = RewardLook.AmountOf(reward);
        SetColorBaseOnRarity(rarity);
    }

    void SetColorBaseOnRarity(string rarity) => imgBg.Color = IconManager.Instance.GetSpinnerRairtyColor(rarity == Rarity.Free ? Rarity.Common : rarity);

    /// <summary>Highlights and enlarges the piece that was won.</summary>
    public Tween ZoomIn()
    {
        imgBgGlow.Active = true;
        return Node.ScaleTo(kZoomScale, kZoomScale, kZoomTime).With(Ease.OutBack);
    }
}
