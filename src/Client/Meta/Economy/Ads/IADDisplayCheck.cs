namespace Client;

/// <summary>Decides which kinds of ads may be shown.</summary>
public interface IADDisplayCheck
{
    bool CanShow(AdFormatType formatType);
}
