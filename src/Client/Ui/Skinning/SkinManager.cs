using Client;

namespace QZ.UI;

/// <summary>Holds the skin that all screens wear.</summary>
public static class SkinManager
{
    const string pathName = "Data/SkinData";

    /// <summary>Read when the first screen asks, so that none of them stays undressed.</summary>
    public static UIData? SkinData
    {
        get
        {
            var skin = Content.Get<UIData>(pathName);
            if (skin == null) Log.Once($"'{pathName}' load failed");
            return skin;
        }
    }
}
