namespace Client;

/// <summary>An object that the backend identifies by an id.</summary>
public interface IVLObject
{
    string Id { get; set; }
}
