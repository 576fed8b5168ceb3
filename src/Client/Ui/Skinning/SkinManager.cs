using Client;

namespace QZ.UI;

/// <summary>Provides the skin of the game.</summary>
public static class SkinManager
{
    const string pathName = "Data/SkinData";

    /// <summary>The skin, which is loaded when the first screen needs it. Null if that fails.</summary>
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
