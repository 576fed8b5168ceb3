using Client;

namespace Quorrels.UI.Screens;

/// <summary>One more copy of a card, which claps into place behind it.</summary>
public sealed class StackCardScript : Component
{
    const float kSwing = 25, kClap = 0.15f;

    [Field] Panel m_rarityBG = null!;

    public void SetItemInfo(ItemRarity rarity)
    {
        HeroLook.SetTextureColor(m_rarityBG, rarity);
        if (Node.Active) return;
        Node.Active = true;
        float rest = Node.Angle;
        Node.Angle = rest + MathF.CopySign(kSwing, rest);
        Node.TurnTo(rest, kClap);
    }
}
