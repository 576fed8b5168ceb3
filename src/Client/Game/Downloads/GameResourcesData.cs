/*
 * Describes one map's content as plain settable data, and derives from it the labels to download.
 */
namespace Client;

/// <summary>A map, with the addresses and labels of its content.</summary>
public sealed class GameResourcesData
{
    public string ResourceId { get; set; } = "";
    public string MapAddress { get; set; } = "";
    public string SoundAddress { get; set; } = "";
    public string MainLabel { get; set; } = "";
    public string TasksLabel { get; set; } = "";
    public string ResourceGroup { get; set; } = "";
    public bool DownloadInParts { get; set; }
    /// <summary>
    /// An entry that doesn't set this is included by GetResourcesToDownloadAtStart.
    /// </summary>
    public bool DownloadAtStart { get; set; } = true;
    public bool IsLocal { get; set; }
    public string? LobbyAddress { get; set; }

    /// <summary>
    /// DownloadInParts decides which properties count: if true, MainLabel and then TasksLabel, with
    /// ResourceGroup ignored; if false, ResourceGroup alone.
    /// </summary>
    public List<string> GetAssetLabelsToDownload() => DownloadInParts ? [MainLabel, TasksLabel] : [ResourceGroup];
}
