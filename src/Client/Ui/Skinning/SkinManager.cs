using Client;
using Engine;

namespace QZ.UI;

/// <summary>Holds the skin that all screens wear.</summary>
public static class SkinManager
{
    const string pathName = "assets/SkinData";

    /// <summary>Read before the first screen shows, so that none of them stays undressed.</summary>
    public static UIData SkinData => field ??= ConfigFile.Parse<UIData>(Content.Text(pathName)) ?? new UIData();
}
