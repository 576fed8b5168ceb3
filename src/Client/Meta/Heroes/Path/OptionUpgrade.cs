/*
 * Fills the display of one optional upgrade from the player's progress. Init derives the state
 * from two facts, whether this upgrade and whether its parent is claimed, and sets the markers to
 * match. IsOpen keeps the result for callers and stays false until Init has run.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>An optional upgrade, shown beside the path of a hero's other upgrades.</summary>
public sealed class OptionUpgrade : Component
{
    [Field] Image m_icon = null!;
    [Field] Label m_optionName = null!;
    [Field] Node m_lockedObj = null!;
    [Field] Node m_claimedObj = null!;
    [Field] Node m_currentObj = null!;
    [Field] Panel m_background = null!;
    [Field] Button m_btnFace = null!;
    [Field] CustomButtonView m_optionBtn = null!;

    public bool IsOpen { get; private set; }

    public void Init(UpgradeTreeNodeData node, IPlayerHero hero, bool parentIsClaimed, Action onTap)
    {
        bool isClaimed = GameManager.GetInstance().ProgressionManager!.IsUpgradeClaimed(node, hero.Configuration);
        IsOpen = parentIsClaimed && !isClaimed;
        m_optionName.Text = node.FirstMod?.Amount ?? "";
        m_icon.Sprite = UpgradeSigns.GetItemSprite(node, hero);
        m_icon.Material = m_background.Material = HeroLook.LockedIf(!parentIsClaimed);
        m_lockedObj.Active = !parentIsClaimed;
        m_claimedObj.Active = isClaimed;
        m_currentObj.Active = IsOpen;
        // Only a claim disables the face; an upgrade that is still locked keeps it enabled.
        m_btnFace.Enabled = !isClaimed;
        m_optionBtn.Init(text: "", AudioClipHandler.ClickBack, onTap);
    }
}
