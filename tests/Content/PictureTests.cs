using Svg.Skia;

namespace Quillfen.Tallyvale.Tests;

public sealed class PictureTests
{
    [Fact]
    public void Every_picture_can_be_drawn()
    {
        Assert.Empty(Repository.Faults(Repository.Files("content/art", "*.svg"), static file =>
        {
            try
            {
                using var picture = new SKSvg();
                return picture.Load(file) is { CullRect.IsEmpty: false } ? null : "is empty";
            }
            catch (Exception e)
            {
                return e.Message;
            }
        }));
    }
}
