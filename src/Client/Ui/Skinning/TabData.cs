namespace Client;

/// <summary>How the skin colours the tabs of a strip.</summary>
public sealed record TabData(string normalBGColor, string selectedBGColor, string normalFontColor, string selectedFontColor)
{
    public TabGroupData ToTabs() => new()
    {
        normalBGColor = Tarsel.Util.GetColor(normalBGColor),
        selectedBGColor = Tarsel.Util.GetColor(selectedBGColor),
        normalFontColor = Tarsel.Util.GetColor(normalFontColor),
        selectedFontColor = Tarsel.Util.GetColor(selectedFontColor),
    };
}
