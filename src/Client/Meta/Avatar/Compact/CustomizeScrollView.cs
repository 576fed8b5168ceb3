/*
 * Feeds the entries of one wardrobe tab to a grid and passes taps on to the owner. Init hands over
 * the entries and callbacks, and the grid then calls SetCellView for its cells. A tap doesn't move
 * the selection here: the owner decides, and returns the new index through Refresh.
 */
namespace Client;

/// <summary>The list of the compact wardrobe, with colours or items to wear.</summary>
public sealed class CustomizeScrollView : Component
{
    const int kRowHeight = 230;

    [Field] PoolableGridView m_poolableGridView = null!;
    [Field] int numCellsPerRow = 3;

    Data[] data = [];
    int selectedIndex;
    Action<Data, int>? onCellSelected;
    bool isInGame;

    static GameManager Game => GameManager.GetInstance();

    public void Init(bool isInGame, Data[] data, int selectedIndex, Action<Data, int> onCellSelected)
    {
        this.isInGame = isInGame;
        this.data = data;
        this.selectedIndex = selectedIndex;
        this.onCellSelected = onCellSelected;
        // The lambda reads the field, not the parameter of the same name, so the grid gets
        // whatever list the field holds when it asks.
        m_poolableGridView.Init(numCellsPerRow, () => this.data, () => kRowHeight, SetCellView, OnCellSelected);
    }

    /// <summary>
    /// Keeps the entries and the callback, so another tab needs Init instead.
    /// </summary>
    public void Refresh(bool isInGame, int selectedIndex)
    {
        this.isInGame = isInGame;
        this.selectedIndex = selectedIndex;
        m_poolableGridView.Refresh();
    }

    /// <summary>Fills a cell. The grid ignores the result.</summary>
    bool SetCellView(PoolableGridCellView view)
    {
        var cell = (CustomizePartCellView)view;
        SetCellDisplay(cell);
        SetCellViewState(cell);
        return false;
    }

    static void SetCellDisplay(CustomizePartCellView cell)
    {
        switch (cell.GetData())
        {
            case ColorInfo color:
                cell.SetPartIcon(value: false, sprite: null);
                cell.SetColorIcon(value: true, color.Color);
                cell.SetOwnedState(value: false, sprite: null);
                break;
            case PartInfo part:
                cell.SetPartIcon(value: true, IconManager.Instance.GetIconSprite(part.IconPath));
                cell.SetOwnedState(Game.IsItemOwned(part.Id), sprite: null);
                break;
        }
    }

    /// <summary>
    /// Colours clear the selected mark and items clear the used mark, so a cell that showed the
    /// other kind before doesn't keep it. An index of -1 stands for no selection.
    /// </summary>
    void SetCellViewState(CustomizePartCellView cell)
    {
        switch (cell.GetData())
        {
            case ColorInfo color:
                cell.SetSelectedState(false);
                SetColorState(cell, color.Id);
                break;
            case PartInfo part:
                cell.SetUsedState(false);
                cell.SetSelectedState(cell.dataIndex == selectedIndex);
                cell.SetEquippedState(CustomizationUtil.IsPartEquipped(part));
                break;
        }
    }

    /// <summary>Marks a colour as worn by the player, or as taken by another player in the room.</summary>
    void SetColorState(CustomizePartCellView cell, int color)
    {
        // An empty or missing player list falls through to the player's own profile.
        if (isInGame && Game.GameData.Game?.Players is { Count: > 0 } players)
        {
            // If nobody wears the colour, wearer is null and neither pattern matches, which clears
            // both marks. If another player wears it, the cell is used but not equipped.
            var wearer = players.Find(player => player.Avatar?.Color == color);
            cell.SetUsedState(wearer is { IsMe: false });
            cell.SetEquippedState(wearer is { IsMe: true });
            return;
        }
        // Outside a room, nobody else can have taken the colour.
        cell.SetUsedState(false);
        cell.SetEquippedState(Game.GetMyProfile().Avatar?.Color == color);
    }

    void OnCellSelected(PoolableGridCellView cell)
    {
        // A cell without data is ignored.
        if (cell.GetData() is { } chosen) onCellSelected?.Invoke(chosen, cell.dataIndex);
    }
}
