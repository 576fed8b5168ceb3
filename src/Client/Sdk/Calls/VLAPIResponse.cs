using Api;

namespace Client;

/// <summary>Result of a backend call: the status, a message and the response.</summary>
public class VLAPIResponse<T>
{
    /// <summary>Creates a result without a reply from the server.</summary>
    public VLAPIResponse(ErrorCode code, string message, T? response = default, string? token = null)
        : this(new Status { Code = code, Message = message }, response, token, serverTime: 0)
    {
    }

    /// <summary>Creates a result from the server's status. A success also updates the server time.</summary>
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

    /// <summary>True for errors that concern the account or its session, such as a ban or a session on another device.</summary>
    public bool IsSessionError => Status is
        ErrorCode.PlayerRegisterprofileSessionMismatch or ErrorCode.PlayerValidatesessionSessionMismatch or
        ErrorCode.PlayerCreatesessionSessionMismatch or ErrorCode.PlayerCreatesessionPlayerCooldown or
        ErrorCode.PlayerRegisterprofileBannedDevice or ErrorCode.PlayerCreatesessionDeviceBanned or
        ErrorCode.PlayerCreatesessionPlayerBanned or ErrorCode.PlayerRegisterprofileNotRestorable;
}
