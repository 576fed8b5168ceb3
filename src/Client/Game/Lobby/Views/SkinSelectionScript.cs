/*
 * Shows a hero that can be tapped, and reports the tap with the hero and itself to the callback
 * given to Init. The handler is attached once, on creation, so Init may run again with another
 * hero without doubling the reports. A lock marks heroes that aren't owned, but doesn't block the
 * tap.
 */
namespace Client;

/// <summary>A hero in <see cref="WarSkinSelection"/>.</summary>
public sealed class SkinSelectionScript : Component
{
    [Field] Node m_selection = null!;
    [Field] Node m_lock = null!;
    [Field] Skeleton m_icon = null!;
    [Field] Button m_btn = null!;

    IPlayerHero? data;
    Action<IPlayerHero, SkinSelectionScript>? OnSelectItem;

    public int Index { get; private set; }
    public Node Selection => m_selection;

    protected override void OnCreated() => m_btn.Tapped += OnButtonPressed;

    public void Init(IPlayerHero hero, bool isOwned, int index, Action<IPlayerHero, SkinSelectionScript> onSelectItem)
    {
        data = hero;
        Index = index;
        OnSelectItem = onSelectItem;
        m_lock.Active = !isOwned;
        AvatarManager.Instance.SetHeroSkin(hero, m_icon, worldFigure: null);
    }

    void OnButtonPressed()
    {
        if (data != null) OnSelectItem?.Invoke(data, this);
    }
}
