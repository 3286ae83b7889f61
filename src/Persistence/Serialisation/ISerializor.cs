namespace Vexo.Persistence;

/// <summary>Turns objects into a form that can be stored or sent, and back.</summary>
public interface ISerializor<T>
{
    T Serialize(object? value);
    TObject? Deserialize<TObject>(T serialData);
}
