/*
 * Looks up maps by id and icons by name, searching the current property values on each call, so
 * later changes take effect at once.
 */
namespace Client;

/// <summary>Lists the game's maps, and holds the icons of its currencies, trophies, friends and XP.</summary>
public sealed class GameResourceBundleData
{
    public List<GameResourcesData> GameResources { get; set; } = [];
    public Sprite? coinSprite { get; set; }
    public Sprite? gemSprite { get; set; }
    public Sprite? gameSprite { get; set; }
    public Sprite? friendSprite { get; set; }
    public Sprite? iqSprite { get; set; }

    /// <summary>
    /// The match is exact, including case; the first of several equal ids wins, and null means none
    /// matched.
    /// </summary>
    public GameResourcesData? GetResource(string resourceId) => GameResources.Find(resource => resource.ResourceId == resourceId);
    /// <summary>
    /// Builds a new list on each call, but its entries are the same objects as in GameResources.
    /// </summary>
    public List<GameResourcesData> GetResourcesToDownloadAtStart() => GameResources.FindAll(resource => resource.DownloadAtStart);

    /// <summary>
    /// Null means either an unknown name or a sprite that isn't set.
    /// </summary>
    public Sprite? GetIconSprite(string iconName) => iconName switch
    {
        "l_coin" => coinSprite,
        "l_gem" => gemSprite,
        "l_game" => gameSprite,
        "l_friend" => friendSprite,
        "l_iq" => iqSprite,
        _ => null,
    };
}
