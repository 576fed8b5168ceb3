/*
 * Presents a Resource message, either received or built from a name, bytes and address, as a
 * VLResource.
 */
using Api;
using Google.Protobuf;

namespace VelMora.Core.Models;

/// <summary>A player's file backed by a protobuf message.</summary>
public sealed class VLProtoResource(Resource resource) : VLResource
{
    readonly Resource _resource = resource;

    public VLProtoResource(string name, byte[] bytes, string url)
        : this(new Resource { Name = name, BytesToUpload = ByteString.CopyFrom(bytes), Url = url })
    {
    }

    public override string name { get => _resource.Name; set => _resource.Name = value; }
    public override string url { get => _resource.Url; set => _resource.Url = value; }

    /// <summary>
    /// Bytes are copied both ways, so editing a returned array changes nothing until it is assigned
    /// again.
    /// </summary>
    public override byte[] bytesToUpload
    {
        get => _resource.BytesToUpload.ToByteArray();
        set => _resource.BytesToUpload = ByteString.CopyFrom(value);
    }

    /// <summary>
    /// The message itself, which AddResource puts into the record.
    /// </summary>
    public Resource GetResource() => _resource;
}
