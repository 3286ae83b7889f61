using Newtonsoft.Json;
using Newtonsoft.Json.Bson;

namespace Vexo.Persistence;

/// <summary>
/// A compact binary form for records whose class the reader knows.
/// Nothing in the game uses this class. Records are saved by <see cref="JsonSerializor"/>.
/// </summary>
public sealed class BsonSerializor : ISerializor<byte[]>
{
    public byte[] Serialize(object? value)
    {
        using var bytes = new MemoryStream();
        using (var writer = new BsonDataWriter(bytes))
            JsonSerializer.Create().Serialize(writer, value);
        return bytes.ToArray();
    }

    public TObject? Deserialize<TObject>(byte[] serialData)
    {
        using var reader = new BsonDataReader(new MemoryStream(serialData));
        return JsonSerializer.Create().Deserialize<TObject>(reader);
    }
}
