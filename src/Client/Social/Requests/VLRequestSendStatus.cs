namespace VelMora.Core;

/// <summary>Has the server taken the request?</summary>
public enum VLRequestSendStatus
{
    Send = 0,
    Sent = 1,
}
