namespace VelMora.Core.Models;

/// <summary>A file of a player, such as the avatar image.</summary>
public class VLResource
{
    public virtual string name { get; set; } = "";
    public virtual string url { get; set; } = "";
    public virtual byte[] bytesToUpload { get; set; } = [];

    public void SetBytesToUpload(byte[] bytes) => bytesToUpload = bytes;
    public void SetUrl(string value) => url = value;
}
