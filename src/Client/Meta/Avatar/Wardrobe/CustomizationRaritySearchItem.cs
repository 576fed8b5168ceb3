namespace Client;

/// <summary>Button that scrolls a list to the items of a rarity, or shows the pets of one species. The current one is highlighted.</summary>
public sealed class CustomizationRaritySearchItem : Component
{
    [Field] Button btn = null!;
    [Field] Node BtnBg = null!;
    [Field] string m_rairty = "";

    public string Rarity => m_rairty;

    protected override void OnCreated()
    {
        // The pet shop also has buttons for a species or for everything, which keep their colours.
        if (Enum.TryParse<ItemRarity>(m_rairty, ignoreCase: true, out _)) btn.ShowRarity(m_rairty);
        btn.Tapped += () =>
        {
            // The first call highlights this button, the second one scrolls the list or shows the species.
            GameActionManager.CustomizationUIAction.OnRartyChanged?.Invoke(m_rairty);
            GameActionManager.CustomizationUIAction.OnRairtySearchBtnClick?.Invoke(m_rairty);
        };
    }

    protected override void OnEnabled() => GameActionManager.CustomizationUIAction.OnRartyChanged += OnRairtyChange;
    protected override void OnDisabled() => GameActionManager.CustomizationUIAction.OnRartyChanged -= OnRairtyChange;

    public void EnableRarirtyBtn(bool value) => Node.Active = value;

    void OnRairtyChange(string rarity) => BtnBg.Active = rarity == m_rairty;
}
