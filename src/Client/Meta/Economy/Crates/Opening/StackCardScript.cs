using Client;

namespace Quorrels.UI.Screens;

/// <summary>A copy of a card, which swings into place behind it.</summary>
public sealed class StackCardScript : Component
{
    const float kSwingAngle = 25, kSwingTime = 0.15f;

    [Field] Panel m_rarityBG = null!;

    public void SetItemInfo(ItemRarity rarity)
    {
        HeroLook.SetTextureColor(m_rarityBG, rarity);
        if (Node.Active) return;
        Node.Active = true;
        // The copy begins further out, on the side to which it leans at rest.
        float rest = Node.Angle;
        Node.Angle = rest + MathF.CopySign(kSwingAngle, rest);
        Node.TurnTo(rest, kSwingTime);
    }
}
