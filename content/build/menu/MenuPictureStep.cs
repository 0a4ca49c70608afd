/*
 * Copies the menu pictures and the pictures of the places unchanged into the output, and adds a
 * smaller card for each place, which CardOf cuts around the motif. Then it compares the list that
 * gives heroes their places with the jpg files found. A place without a picture is reported at its
 * entry in the list, which is published beside the pictures.
 */
using SkiaSharp;

namespace Kelvo.Content;

/// <summary>Publishes the menu's finished pictures, and cuts the ground of the hero cards out of each place.</summary>
public sealed class MenuPictureStep : ContentStep
{
    private const string Pictures = "menu/pictures";
    private const string Places = "menu/places";
    private const string PlaceList = Places + "/places.json";
    private const string PlaceFolder = "LoadoutBg/";
    private const int CardWidth = 355;
    private const int CardHeight = 470;
    private const int CardQuality = 90;

    // The motif of a place, in fractions of its picture.
    private const float MotifCentre = 0.547f;
    private const float MotifTop = 0.04f;
    private const float MotifBottom = 0.78f;

    /// <summary>
    /// Multiplied into each colour channel: 0xd0 of 0xff leaves about 82 percent of the brightness.
    /// </summary>
    private static readonly SKColor CardTint = new(0xd0, 0xd0, 0xd0);

    public override IEnumerable<string> Inputs => [Pictures, Places];

    public override void Run(ContentContext context)
    {
        foreach (string file in context.Files(Pictures))
            context.Write("Menu/" + Path.GetFileName(file), context.ReadBytes(file));

        var files = context.Files(Places, "*.jpg");
        foreach (string file in files)
        {
            byte[] picture = context.ReadBytes(file);
            context.Write(PlaceFolder + Path.GetFileName(file), picture);
            context.Write($"{PlaceFolder}Cards/{Path.GetFileName(file)}", CardOf(picture));
        }

        var places = context.ReadJson(PlaceList);
        // Several heroes may share a place, and a picture that no hero uses is not reported.
        foreach (var (hero, place) in places.Members.Where(entry => !files.Contains($"{Places}/{entry.Value.Text}.jpg")))
            context.Error(place, $"The place \"{place.Text}\" of {hero} has no picture.");
        context.Write(PlaceFolder + "places.json", places);
    }

    private static byte[] CardOf(byte[] picture)
    {
        using var place = SKImage.FromEncodedData(picture);
        float height = (MotifBottom - MotifTop) * place.Height;
        // The width follows from the card's proportions, so scaling does not distort the motif: a
        // picture 1000 pixels high gives a cut of 740 by about 559. The float has to come first,
        // because CardWidth / CardHeight alone is an integer division that yields 0.
        float width = height * CardWidth / CardHeight;
        var motif = SKRect.Create(MotifCentre * place.Width - width / 2, MotifTop * place.Height, width, height);

        using var card = SKSurface.Create(new SKImageInfo(CardWidth, CardHeight));
        using var tint = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(CardTint, SKBlendMode.Modulate) };
        card.Canvas.DrawImage(place, motif, SKRect.Create(CardWidth, CardHeight), new SKSamplingOptions(SKFilterMode.Linear), tint);
        using var painted = card.Snapshot();
        using var jpeg = painted.Encode(SKEncodedImageFormat.Jpeg, CardQuality);
        return jpeg.ToArray();
    }
}
