namespace Client;

/// <summary>Somebody with a name.</summary>
public interface IVLUser
{
    string Name { get; set; }
}
