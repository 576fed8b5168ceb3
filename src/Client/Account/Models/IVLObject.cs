namespace Client;

/// <summary>Something that the backend knows by an id.</summary>
public interface IVLObject
{
    string Id { get; set; }
}
