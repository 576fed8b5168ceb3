namespace Client;

/// <summary>What a downloaded file holds.</summary>
public enum FileType
{
    Audio = 0,
    Video = 1,
    Image = 2,
    Text = 3,
}
