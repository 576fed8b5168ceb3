namespace Client;

/// <summary>A user with a name.</summary>
public interface IVLUser
{
    string Name { get; set; }
}
