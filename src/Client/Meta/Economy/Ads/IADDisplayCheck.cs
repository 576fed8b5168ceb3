namespace Client;

/// <summary>May forbid a kind of advertisement.</summary>
public interface IADDisplayCheck
{
    bool CanShow(AdFormatType formatType);
}
