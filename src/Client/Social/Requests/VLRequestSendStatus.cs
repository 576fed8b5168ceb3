namespace VelMora.Core;

/// <summary>Whether the server has received a request.</summary>
public enum VLRequestSendStatus
{
    Send = 0,
    Sent = 1,
}
