using Api;

namespace Client;

/// <summary>How a backend call ended, and what it brought.</summary>
public class VLAPIResponse<T>
{
    /// <summary>An outcome that the client found itself.</summary>
    public VLAPIResponse(ErrorCode code, string message, T? response = default, string? token = null)
        : this(new Status { Code = code, Message = message }, response, token, 0)
    {
    }

    /// <summary>The server's outcome; a success also sets the server clock.</summary>
    public VLAPIResponse(Status status, T? response = default, string? token = null)
        : this(status, response, token, status.ServerTime)
    {
        if (IsSuccess)
            VLSDKManager.UpdateServerTime(ServerTimeStamp);
    }

    VLAPIResponse(Status status, T? response, string? token, long serverTime)
    {
        ResponseStatus = status;
        Status = status.Code;
        StatusMessage = status.Message;
        Response = response;
        Token = token;
        ServerTimeStamp = serverTime;
    }

    public Status ResponseStatus { get; }
    public ErrorCode Status { get; }
    public string StatusMessage { get; set; }
    public T? Response { get; set; }
    public long ServerTimeStamp { get; }
    public string? Token { get; set; }

    public bool IsSuccess => Status == ErrorCode.Success;

    /// <summary>The account is banned, or its session is held elsewhere: a popup tells the player.</summary>
    public bool IsSessionError => Status is
        ErrorCode.PlayerRegisterprofileSessionMismatch or ErrorCode.PlayerValidatesessionSessionMismatch or
        ErrorCode.PlayerCreatesessionSessionMismatch or ErrorCode.PlayerCreatesessionPlayerCooldown or
        ErrorCode.PlayerRegisterprofileBannedDevice or ErrorCode.PlayerCreatesessionDeviceBanned or
        ErrorCode.PlayerCreatesessionPlayerBanned or ErrorCode.PlayerRegisterprofileNotRestorable;
}
