namespace Client;

/// <summary>What the card of a map shows.</summary>
public sealed class QZMapSelectionUIDetails
{
    public QZMapCombo MapType;
    public int SortOrder;
    public string TipDesc = "";
    public Sprite? MapIcon;
    public string ButtonText = "";
    public bool IsNew;
}
